/*
 * Lets the user change price and amount of an open futures order in a sheet. The inputs live in
 * local state as strings, and saving hands them to `editOrder` together with two callbacks, one
 * that asks for confirmation and one for verification. How that call ends decides whether the
 * sheet closes or stays open with the typed values.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useCreateOrderCheck } from '@/account/verification/order/useCreateOrderCheck';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { AlertOb } from '@/component/alert/Alert';
import { useBusy } from '@/component/change/busy';
import { TradeInputV2 } from '@/component/form/TradeInputV2';
import { ParamsList } from '@/component/list/ParamsList';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import type { CustomFuturesOrder } from '../../exit/customOrders';
import { orderInWork } from './cancelOrder';
import { editOrder } from './editOrder';

interface Props {
  order: CustomFuturesOrder;
  /**
   * Closes the sheet. Runs after saving as well as when the user dismisses the sheet.
   */
  onDone: () => void;
}

const EditOrderSheet = ({ order, onDone }: Props) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const theme = useTheme();
  const { createOrderVerify } = useCreateOrderCheck();
  const symbol = useSymbolWithDefault(order.symbol);
  const { precision, amount: decimals, baseDisplay, quoteDisplay } = symbol;
  // The key contains the order's id, so work on another order doesn't make this button show
  // progress.
  const isBusy = useBusy(orderInWork(order.id));
  // An order without a price starts with an empty field. Number('') is 0, so saving stays disabled
  // until a price is entered.
  const [price, setPrice] = useState(order.price ?? '');
  const [amount, setAmount] = useState(order.amount);
  // Compares text, not numbers: '1.0' in place of '1' counts as a change.
  const isSame = price === order.price && amount === order.amount;
  // Passed to `editOrder` as a function, so the question appears when that asks for it, not when
  // the sheet opens.
  const confirm = () =>
    AlertOb({
      theme,
      title: $st('orders_edit_ask'),
      content: $st('orders_edit_ask_content'),
      cancelText: $st('cancel_order_keep'),
      okText: $st('orders_edit_yes'),
    });
  const save = async () => {
    const end = await editOrder(order, { price, amount }, symbol, { confirm, verify: createOrderVerify });
    // Only a question answered with "no" leaves the old order as it was.
    if (end.end !== 'stopped' || end.done) onDone();
  };
  return (
    <SheetFrame
      title={$st('orders_edit_title')}
      onClose={onDone}
      keyboardShouldPersistTaps="handled"
      actions={[
        {
          text: $st('orders_save'),
          // `!(x > 0)` in the condition below also covers NaN, for which `x <= 0` would be false
          // and leave the button enabled.
          onPress: () => void save(),
          loading: isBusy,
          disabled: isSame || !(Number(price) > 0) || !(Number(amount) > 0),
        },
      ]}
    >
      <View style={style.form}>
        <TradeInputV2
          label={$st('futures_price')}
          value={price}
          onTextChanged={setPrice}
          precision={precision}
          suffix={quoteDisplay}
        />
        <TradeInputV2
          label={$st('orders_edit_amount')}
          value={amount}
          onTextChanged={setAmount}
          precision={decimals}
          suffix={baseDisplay}
        />
        <View>
          <ParamsList
            data={[{ title: $st('orders_filled'), value: `${$num(order.filled)} ${baseDisplay}` }]}
          />
        </View>
        <Text style={style.note}>{$st('orders_edit_note')}</Text>
      </View>
    </SheetFrame>
  );
};

export const openEditOrderSheet = (order: CustomFuturesOrder) => {
  // `close` is read only when `onDone` runs. Passing `close` itself would read the constant before
  // `openSheet` has returned it.
  const close = openSheet(<EditOrderSheet order={order} onDone={() => close()} />, [380]);
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  note: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
