/*
 * Shows a warning strip on a one-click order if its margin can be moved and the latest price is
 * near liquidation. The check runs on each rendering, so the tip can come and go with the price,
 * and the button opens the margin sheet for the same order.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ErrorText } from '@/component/text/ErrorText';
import { canMoveMargin, isNearLiquidation } from '@/futures/oneClick/figures';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { useTicker } from '@/market/ticker/useTicker';
import { openOneClickMargin } from './openOneClickMargin';

interface Props {
  order: OneClickOrder;
  /** Whether the card is visible. */
  isActive: boolean;
}

/** Warns that liquidation is near, with a button to add margin. */
export const MarginTip = ({ order, isActive }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { base, quote } = order;
  // Undefined while there is no ticker. The check below gets it as it is, with no 0 in its place.
  const latest = useTicker({ base, quote, isActive })?.latest;
  // Has to stay below the hooks, as React needs the same hooks to run in every rendering, even in
  // one that shows nothing.
  if (!canMoveMargin(order) || !isNearLiquidation(order, latest)) return null;
  return (
    <View style={style.tip}>
      <ErrorText style={style.text}>{st('simple_futures_add_margin_tips')}</ErrorText>
      <TouchableOpacity
        role="button"
        hitSlop={8}
        onPress={() => openOneClickMargin(order)}
        style={style.button}
      >
        <Text style={style.add}>{st('change_security_fund_add')}</Text>
      </TouchableOpacity>
    </View>
  );
};

const styles = createStyles((t) => ({
  tip: {
    marginTop: 16,
    padding: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  text: { flex: 1, ...font.label, color: t.colorWarning },
  button: { minHeight: 32, justifyContent: 'center' },
  add: { ...font.label, fontWeight: '600', color: t.accent },
}));
