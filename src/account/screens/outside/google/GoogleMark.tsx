import Svg, { Path } from 'react-native-svg';

/** The mark by which people find the way in through Google. */
export const GoogleMark = ({ size }: { size: number }) => (
  <Svg width={size} height={size} viewBox="0 0 24 24" fill="none" strokeWidth={4}>
    <Path d="M18.4 6.6A9 9 0 0 0 4.2 7.5" stroke="#EA4335" />
    <Path d="M4.2 7.5a9 9 0 0 0 0 9" stroke="#FBBC05" />
    <Path d="M4.2 16.5a9 9 0 0 0 13.6 2.4" stroke="#34A853" />
    <Path d="M17.8 18.9A9 9 0 0 0 21 12h-9" stroke="#4285F4" />
  </Svg>
);
