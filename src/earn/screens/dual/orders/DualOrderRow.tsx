import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/component/change/busy';
import { VButton } from '@/component/button/VButton';
import { FigureGrid } from '@/component/list/FigureGrid';
import { TagView } from '@/component/text/TagView';
import { canCollect, collectDual, collecting } from '../../../dual/orders/collectDual';
import { calculateDCFMReturnForOrder, outcomeOf } from '../../../dual/orders/comesBack';
import { getDualOrderInvestInfo } from '../../../dual/orders/orderInfo';
import {
  DualInvestmentStatus,
  type DualOrder,
  DualOrderRedeemState,
  DualSettlementStatus,
} from '../../../dual/terms';
import { useHideBalance } from '../../../views/useHideBalance';
import { DualCard } from '../DualCard';
import { useDualWords } from '../useDualWords';

const stateOf = (order: DualOrder) => {
  if (canCollect(order)) return 'dual_order_ready';
  if (order.redeem_state === DualOrderRedeemState.REDEEMED) return 'dual_order_redeemed';
  return order.investment_state === DualInvestmentStatus.FILLED ? undefined : 'dual_order_placing';
};

/** One dual investment: what was put in, and what it can become or has become. */
export const DualOrderRow = ({ order }: { order: DualOrder }) => {
  const { $st, soon, money, title, cases } = useDualWords();
  const style = useStyle(styles);
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  const isBusy = useBusy(collecting);
  const shown = (value: string, coin: string) => (isHidden ? HIDDEN_TEXT : money(value, coin));
  const state = stateOf(order);
  const isOver = order.settlement_state !== DualSettlementStatus.UNSETTLED;
  const invested = getDualOrderInvestInfo(order);
  const paid = outcomeOf(order);
  const { below, above } = calculateDCFMReturnForOrder(order);
  const { inBase, inCurrency } = cases(order);
  const ways = [
    { title: inBase, value: shown(below.amount, below.coin) },
    { title: inCurrency, value: shown(above.amount, above.coin) },
  ];
  return (
    <DualCard
      coin={order.base}
      title={title(order)}
      tag={state && <TagView isStrong={canCollect(order)}>{$st(state)}</TagView>}
    >
      <FigureGrid
        figures={[
          { title: $st('dual_order_invested'), value: shown(invested.value, invested.coin) },
          {
            title: $st(isOver ? 'dual_order_ended' : 'dual_order_ends'),
            value: soon(order.redeem_time ?? order.expire_time),
          },
          ...(isOver
            ? [{ title: $st('dual_order_received'), value: paid ? shown(paid.amount, paid.coin) : '--' }]
            : []),
        ]}
      />
      {!isOver &&
        ways.map((way) => (
          <View key={way.title} style={style.way}>
            <Text style={style.case}>{way.title}</Text>
            <Text style={style.amount}>{way.value}</Text>
          </View>
        ))}
      {canCollect(order) && (
        <VButton text={$st('dual_collect')} loading={isBusy} onPress={() => void collectDual([order])} />
      )}
    </DualCard>
  );
};

const styles = createStyles((t) => ({
  way: { flexDirection: 'row', gap: 16 },
  case: { flex: 1, fontSize: 12, lineHeight: 16, color: t.secondary },
  amount: { fontSize: 12, lineHeight: 16, color: t.accent, fontVariant: ['tabular-nums'] },
}));
