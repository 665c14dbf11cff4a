import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { Card } from '@/component/layout/Card';
import { FigureGrid } from '@/component/row/FigureGrid';
import { TagView } from '@/component/text/TagView';
import { collateralSaleOf, isGranted, isOverdue, operationOf } from '@/earn/lending/loanState';
import type { SLendOrder } from '@/earn/lending/StructuredLendApi';
import {
  SLendCardCloseControl,
  SLendCardInfoBar,
  SLendCardResultOverlay,
  SLendCardTip,
} from './cardComponents';
import { loanFigures, stateTextOf, useLoanTexts } from './loanTexts';

/** A loan with its state and actions. The `coin` and `amount` of an order are its collateral. */
export const SLendOrderCard = ({ order }: { order: SLendOrder }) => {
  const texts = useLoanTexts();
  const { st, amountText, nameOf } = texts;
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const state = stateTextOf(order);
  // "close": a running loan can be repaid early. "repay": it is overdue. "collect": the loan has ended, and the remaining
  // collateral can be collected. Undefined if nothing can be done, for example while a repayment is in progress.
  const operation = operationOf(order);
  // Without the end date for running loans, whose tip already contains it.
  const figures = (
    <FigureGrid figures={loanFigures(order, texts, { withEnd: operation !== 'close' }).figures} />
  );
  return (
    <Card isFramed>
      <TouchableOpacity
        role="link"
        onPress={() => navigate('SLendOrderDetailPage', { order_id: order.order_id, order })}
        style={style.head}
      >
        <IconCoinMarket target={order.coin ?? ''} size={32} />
        <View style={style.texts}>
          <Text style={style.name}>{st('structured_lend_order', { coin: nameOf(order.coin) })}</Text>
          <Text style={style.collateral}>{amountText(order.amount, order.coin)}</Text>
        </View>
        {state && <TagView style={isOverdue(order) && style.overdue}>{st(state)}</TagView>}
        <ForwardArrow size={16} color={secondary} />
      </TouchableOpacity>
      {operation === 'collect' ? (
        // After a liquidation, the figures show the sale of the collateral. Repaid loans need none.
        <>
          {collateralSaleOf(order) && figures}
          <SLendCardResultOverlay order={order} />
        </>
      ) : (
        <>
          {isGranted(order) && <SLendCardInfoBar order={order} />}
          {figures}
          <SLendCardTip order={order} />
          {operation === 'close' && <SLendCardCloseControl order={order} />}
        </>
      )}
    </Card>
  );
};

const styles = createStyles((t) => ({
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, alignItems: 'flex-start', gap: 2 },
  name: { ...font.large, fontWeight: '600', color: t.accent },
  collateral: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  overdue: { color: t.error },
}));
