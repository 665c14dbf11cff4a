import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ShareButton } from '@/component/button/ShareButton';
import { orderPoster, type SharedOrder } from '@/futures/share/orderPoster';
import { openPoster } from '@/share/openPoster';

/** Shares the order, so that other users can copy it. Placed beside the submit button, and disabled without an order. */
export const ShareOrder = ({ order }: { order?: SharedOrder }) => (
  <ShareButton onPress={order && (() => openPoster(orderPoster(order)))} style={useStyle(styles).button} />
);

const styles = createStyles((t) => ({
  button: { height: 'auto', borderRadius: corner.control, backgroundColor: t.fill },
}));
