import type { ViewStyle } from 'react-native';
import type { Theme } from '@/base/theme/theme';

/** The look of a search field, and of what only leads to one. */
export const searchBox = (t: Theme): ViewStyle => ({
  flex: 1,
  height: 40,
  flexDirection: 'row',
  alignItems: 'center',
  gap: 8,
  paddingHorizontal: 12,
  borderRadius: 8,
  backgroundColor: t.bgSub,
});
