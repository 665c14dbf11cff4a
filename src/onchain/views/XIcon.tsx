import Svg, { Path } from 'react-native-svg';

/** The network outside on which traders and tokens are followed. */
export const XIcon = ({ size, color }: { size: number; color: string }) => (
  <Svg width={size} height={size} viewBox="0 0 24 24" fill="none" stroke={color} strokeWidth={2}>
    <Path d="M4 4h4l12 16h-4zM4.5 20l6.5-7M13 10.6 19 4" strokeLinejoin="round" strokeLinecap="round" />
  </Svg>
);
