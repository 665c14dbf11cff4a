/*
 * Lets the user change the price and amount of an open spot order in a sheet. The fields start
 * with the order's values, and saving is possible once one of them differs and both are positive.
 * Saving hands the entered texts to `editSpotOrder` together with the available balance and the
 * verification callback, and the result decides whether the sheet closes. The opener at the end
 * passes in the function that closes it.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/component/change/busy';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { useAvailableBalance } from '@/wallet/balances/balanceHooks';
import { editSpotOrder } from './editSpotOrder';
import { spotOrderInWork } from './liveSpotOrders';

interface Props {
  order: ExchangeOrder;
  symbol: ExchangeSymbol;
  onDone: () => void;
}

const EditSpotOrderSheet = ({ order, symbol, onDone }: Props) => {
  const { $st } = useTranslators();
  const style = useStyle(styles);
  const { createOrderVerify: verify } = useCreateOrderCheck();
  const { baseAvailable, quoteAvailable, isLoading } = useAvailableBalance(true, symbol.base, symbol.quote);
  const isBusy = useBusy(spotOrderInWork(order.id));
  const inner = order.exchangeCustomOrder;
  // State without a setter keeps the values of the first render, so edits are compared with what
  // the sheet showed when it was opened.
  const [before] = useState({
    price: new SafeDecimal(inner?.price).toFixed(),
    amount: new SafeDecimal(inner?.amount).toFixed(),
  });
  const [price, setPrice] = useState(before.price);
  const [amount, setAmount] = useState(before.amount);
  // Compares texts, not numbers: with 1.5 before, an entered 1.50 counts as a change.
  const isSame = price === before.price && amount === before.amount;
  // A purchase is paid in the quote coin, a sale in the base coin. A missing side is treated like
  // a sale.
  const available = inner?.side === 'buy' ? quoteAvailable : baseAvailable;
  const save = async () => {
    const end = await editSpotOrder(order, { price, amount }, { symbol, available, verify });
    // A refusal before anything was sent leaves the order as it was, and the user to try again.
    if (end.end === 'accepted' || end.end === 'unknown' || end.done) onDone();
  };
  return (
    <SheetFrame
      title={$st('orders_edit_title')}
      onClose={onDone}
      keyboardShouldPersistTaps="handled"
      actions={[
        {
          text: $st('orders_save'),
          // `loading` and `disabled` below guard this. The negated comparisons also block text
          // that isn't a number: it becomes `NaN`, for which `<= 0` would be false. Waiting for
          // `isLoading` keeps `save` from using a balance that isn't loaded yet.
          onPress: () => void save(),
          loading: isBusy,
          disabled: isSame || isLoading || !(Number(price) > 0) || !(Number(amount) > 0),
        },
      ]}
    >
      <View style={style.form}>
        <TradeInputV2
          label={$st('spot_order_price')}
          value={price}
          onTextChanged={setPrice}
          precision={symbol.precision}
          suffix={symbol.quoteDisplay}
        />
        <TradeInputV2
          label={$st('orders_edit_amount')}
          value={amount}
          onTextChanged={setAmount}
          precision={symbol.amount}
          suffix={symbol.baseDisplay}
        />
        <Text style={style.note}>{$st('orders_edit_note')}</Text>
      </View>
    </SheetFrame>
  );
};

export const openEditSpotOrderSheet = (order: ExchangeOrder, symbol: ExchangeSymbol) => {
  // The arrow function reads `close` only when it is called. Passing `close` directly would read
  // the constant before `openSheet` has returned it, and throw.
  const close = openSheet(<EditSpotOrderSheet order={order} symbol={symbol} onDone={() => close()} />, [340]);
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
