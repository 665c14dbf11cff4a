/*
 * Draws an icon button that opens a poster of an order. Without an order it keeps its place in the
 * layout, but is disabled and drawn in the secondary colour. The poster is built on the press and
 * not while rendering, so it shows the order of the latest render.
 */
import Share from 'lucide-react-native/icons/share-2';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { openPoster } from '@/share/poster';
import { orderPoster, type SharedOrder } from '../../share/orderPoster';

/** Stands beside the button that sends an order, for users who let others follow theirs. */
export const ShareButton = ({ order }: { order?: SharedOrder }) => {
  const style = useStyle(styles);
  const st = useStr();
  const { accent, secondarySub } = useTheme();
  return (
    <TouchableOpacity
      aria-label={st('order_share')}
      disabled={!order}
      onPress={() => order && openPoster(orderPoster(order))}
      style={style.button}
    >
      <Share size={20} color={order ? accent : secondarySub} />
    </TouchableOpacity>
  );
};

/**
 * Stands below the component that uses it, which works because the component reads it only when it
 * renders, after the module has loaded.
 */
const styles = createStyles((t) => ({
  button: {
    width: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: t.fill,
  },
}));
