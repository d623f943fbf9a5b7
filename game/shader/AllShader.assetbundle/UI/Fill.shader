#vector _Color 0 0 0 0
#cull none
#test always
#write off
#fragment
void main() { pixel = _Color; }
