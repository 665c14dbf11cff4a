import RotateCw from 'lucide-react-native/icons/rotate-cw';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { HomePullToRefreshHeader } from './HomePullToRefreshHeader';

interface Props {
  isRefreshing: boolean;
  onRefresh: () => void;
}

const RefreshButton = ({ isRefreshing, onRefresh }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondarySub: color } = useTheme();
  return (
    <TouchableOpacity
      disabled={isRefreshing}
      aria-busy={isRefreshing}
      hitSlop={4}
      onPress={onRefresh}
      style={style.button}
    >
      {isRefreshing ? <LoadingRing size={14} /> : <RotateCw size={14} color={color} />}
      <Text style={style.text}>{st('list_refresh')}</Text>
    </TouchableOpacity>
  );
};

/** Without a touch screen, a button replaces pulling. */
const canPull = navigator.maxTouchPoints > 0;

/**
 * Lets the user reload a list, by pulling it or by a button. Callers render both: `refreshControl` only reacts to touch, and the
 * button is undefined on touch screens.
 */
export const pullToRefresh = (props: Props) => ({
  refreshControl: <HomePullToRefreshHeader refreshing={props.isRefreshing} onRefresh={props.onRefresh} />,
  refreshButton: canPull ? undefined : <RefreshButton {...props} />,
});

const styles = createStyles((t) => ({
  button: { height: 36, flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  text: { fontSize: 12, color: t.secondary },
}));
