import Search from 'lucide-react-native/icons/search';
import type { StyleProp, ViewStyle } from 'react-native';
import { DebugService } from '@/base/route/DebugService';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { Constants } from '@/platform/build/constants';

/**
 * Button that opens the search for pairs and bots. `hideKol` leaves out the experts of the community, which the search also finds
 * elsewhere. In the edition "Dunra" of the app, a long press opens the debug page.
 */
export const SearchView = ({ style }: { style?: StyleProp<ViewStyle> }) => {
  const st = useStr();
  const ownStyle = useStyle(styles);
  const { accent } = useTheme();
  return (
    <TouchableOpacity
      aria-label={st('market_search')}
      hitSlop={{ left: 8, right: 8 }}
      onPress={() => navigate('HomeSearchPage', { from: 'market', hideKol: true })}
      onLongPress={Constants.isDunra ? DebugService.toDebugPage : undefined}
      style={[ownStyle.button, style]}
    >
      <Search size={20} color={accent} />
    </TouchableOpacity>
  );
};

const styles = createStyles(() => ({
  button: { height: 44, alignItems: 'center', justifyContent: 'center' },
}));
