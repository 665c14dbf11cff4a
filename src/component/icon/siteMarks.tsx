/*
 * Turns path data into logo components that share one drawing function and differ only in their
 * shape.
 */
import Svg, { Path } from 'react-native-svg';

// Logos of other websites.

interface Props {
  size: number;
  color: string;
}

/**
 * Call this at module level, not while rendering: each call creates a new component type, which
 * React would mount afresh. The path must fit a 24 × 24 box, which is then scaled to `size`.
 */
const createLogo =
  (d: string) =>
  ({ size, color }: Props) => (
    <Svg width={size} height={size} viewBox="0 0 24 24">
      <Path d={d} fill={color} />
    </Svg>
  );

export const XIcon = createLogo(
  'M18.24 2.25h3.31l-7.23 8.26 8.5 11.24h-6.65l-5.21-6.82-5.97 6.82H1.68l7.73-8.84L1.25 2.25h6.83l4.71 6.23zm-1.16 17.52h1.83L7.08 4.13H5.12z',
);

export const FacebookIcon = createLogo(
  'M24 12.07a12 12 0 1 0-13.88 11.86v-8.39H7.08v-3.47h3.04V9.43c0-3 1.8-4.67 4.54-4.67 1.31 0 2.68.24 2.68.24v2.95h-1.51c-1.49 0-1.96.93-1.96 1.88v2.24h3.33l-.53 3.47h-2.8v8.39A12 12 0 0 0 24 12.07z',
);

export const YouTubeIcon = createLogo(
  'M23.5 6.19a3.02 3.02 0 0 0-2.12-2.14C19.5 3.55 12 3.55 12 3.55s-7.5 0-9.38.5A3.02 3.02 0 0 0 .5 6.19C0 8.07 0 12 0 12s0 3.93.5 5.81a3.02 3.02 0 0 0 2.12 2.14c1.88.5 9.38.5 9.38.5s7.5 0 9.38-.5a3.02 3.02 0 0 0 2.12-2.14C24 15.93 24 12 24 12s0-3.93-.5-5.81zM9.55 15.57V8.43L15.82 12z',
);
