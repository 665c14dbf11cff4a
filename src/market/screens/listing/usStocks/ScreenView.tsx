import ListFilter from 'lucide-react-native/icons/list-filter';
import type { StyleProp, ViewStyle } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FilterConstants } from '@/market/listing/stockFilters';
import type { FilterChoice } from './FilterView';
import { useUnfreezeCenterSheet as useOpenFilters } from './useUnfreezeCenterSheet';

interface Props extends FilterChoice {
  /** The list contains US stock tokens. */
  isUsCoins: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Button that opens the filters for US stock tokens ("screen" as in "screening"). Hidden if there are none. */
export const ScreenView = ({ isUsCoins, style, ...choice }: Props) => {
  const st = useStr();
  const ownStyle = useStyle(styles);
  const { velkor, accent } = useTheme();
  const openFilters = useOpenFilters(choice);
  if (!isUsCoins || !choice.dataList.length) return null;
  return (
    <TouchableOpacity
      aria-label={st('us_stock_filter')}
      hitSlop={{ left: 8, right: 8, top: 2, bottom: 2 }}
      onPress={openFilters}
      style={[ownStyle.button, style]}
    >
      <ListFilter
        size={20}
        // Colored while a filter is active.
        color={choice.selectStr === FilterConstants.ALL ? accent : velkor}
      />
    </TouchableOpacity>
  );
};

const styles = createStyles(() => ({
  button: { width: 20, height: 40, alignItems: 'center', justifyContent: 'center' },
}));
