/*
 * Draws an icon button that reflects whether a filter is active; the owner keeps the filter and
 * opens the sheet.
 */
import ListFilter from 'lucide-react-native/icons/list-filter';
import { memo } from 'react';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  hasActiveFilter: boolean;
  onPress: () => void;
}

/**
 * `as const` keeps 'center' as a literal type, which the style's type requires.
 */
const button = { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' } as const;

/** Header button that opens the filters of a list. Coloured while a filter is active. */
export const PayCardFilterBar = memo(({ hasActiveFilter, onPress }: Props) => {
  // The label changes with the colour, so screen readers also announce an active filter.
  const st = useStr();
  const { velkor, accent } = useTheme();
  return (
    <TouchableOpacity
      aria-label={st(hasActiveFilter ? 'card_filter_active' : 'card_filter')}
      activeOpacity={0.7}
      onPress={onPress}
      style={button}
    >
      <ListFilter size={20} color={hasActiveFilter ? velkor : accent} />
    </TouchableOpacity>
  );
});
PayCardFilterBar.displayName = 'PayCardFilterBar';
