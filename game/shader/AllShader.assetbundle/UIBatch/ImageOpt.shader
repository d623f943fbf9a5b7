#queue 3000
#texture _MainTexture
#blend alpha
#cull none
#depthTest always
#depthWrite off
#fragment
void main() { pixel = texture(_MainTexture, uv) * color; }
