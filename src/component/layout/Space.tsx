import { View } from 'react-native';

/** A gap in a row or a column. */
export const Space = ({ width = 0, height = 0 }: { width?: number; height?: number }) => (
  <View style={{ width, height, flexShrink: 0 }} />
);
