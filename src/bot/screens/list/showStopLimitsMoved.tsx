import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { goToStopLimit } from '@/bot/list/goToStopLimit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { presentInSheet } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { coinName, pairText } from '@/market/pair/coinName';

/** Maximum number of listed orders. */
const maxListed = 10;
/** Maximum count for the text above the list. It says "9+" for this number, which stands for 10 orders or more. */
const maxCount = 10;

interface Props {
  /** The user's pending stop-limit orders. */
  orders: readonly ExchangeOrder[];
  onGo: () => void;
  onCancel: () => void;
}

const StopLimitsMoved = ({ orders, onGo, onCancel }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  /** Market purchases have a `quantity`, their cost in the quote coin. All other orders have an `amount` of the base coin. */
  const amountOf = ({ base, quote, exchangeSLProOrder }: ExchangeOrder) => {
    const { type, side, quantity, amount } = exchangeSLProOrder ?? {};
    const coin = coinName(type === 'market' && side === 'buy' ? quote : base);
    return num(quantity || amount, { precision: 8, coin });
  };
  return (
    <SheetFrame
      title={st('stop_limit_pro_migration_title')}
      onClose={onCancel}
      actions={[
        // Next to an order, "Cancel" could be read as cancelling it.
        { text: st('got_it_title'), onPress: onCancel },
        { text: st('button_go_check'), onPress: onGo },
      ]}
    >
      <View style={style.matter}>
        <Text style={style.text}>{st('stop_limit_pro_migration_summary')}</Text>
        {orders.length > 0 && (
          <View>
            <Text style={style.count}>
              {st('stop_limit_pro_migration_count', { count: Math.min(orders.length, maxCount) })}
            </Text>
            {orders.slice(0, maxListed).map((order) => (
              <View key={order.id} style={style.row}>
                <Text style={style.text}>{pairText(order)}</Text>
                <Text style={style.amount}>{amountOf(order)}</Text>
              </View>
            ))}
          </View>
        )}
      </View>
    </SheetFrame>
  );
};

/**
 * Explains that stop-limit orders, which used to be bots, have moved to the spot page, with a button to open it. Lists the
 * user's pending `orders`, if any.
 */
export const showStopLimitsMoved = (orders: readonly ExchangeOrder[] = []) =>
  showDialog(presentInSheet(), ({ answerWith, close }) => (
    <StopLimitsMoved orders={orders} onGo={answerWith(goToStopLimit)} onCancel={close} />
  ));

const styles = createStyles((t) => ({
  matter: { gap: 16 },
  text: { ...font.body, color: t.accentSub },
  count: { ...font.body, fontWeight: '600', color: t.accent, marginBottom: 4 },
  row: { flexDirection: 'row', justifyContent: 'space-between', gap: 16, paddingVertical: 8 },
  amount: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
}));
