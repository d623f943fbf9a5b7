#queue 3000
#texture _MainTexture
#blend alpha
#cull none
#test always
#write off
#fragment
void main() { pixel = texture(_MainTexture, uv) * color; }
