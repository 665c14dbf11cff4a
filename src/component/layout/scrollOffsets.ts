import { Platform } from 'react-native';

/**
 * Scroll offsets of a horizontal row: at a distance from its start, the offset is `start + direction * distance`. In right-to-left
 * layouts, browsers use negative offsets, and phones count from the left. `maxDistance`: distance at the end of the row.
 */
export const scrollOffsetsOf = (isRightToLeft: boolean, maxDistance: number) => ({
  start: isRightToLeft && Platform.OS !== 'web' ? maxDistance : 0,
  direction: isRightToLeft ? -1 : 1,
});
