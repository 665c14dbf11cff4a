import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { PriceInput, QuantityInput } from '@/market/views/pair/pairInputs';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { EditedOrder } from '@/order/submit/editedOrder';
import { wasOrderGone } from '@/order/submit/orderGoneError';

interface FrameProps {
  /** Only one change per key runs at a time. */
  lockKey: string;
  canSave: boolean;
  onSave: () => Promise<ChangeOutcome>;
  /** Closes the sheet. Called after a change, and if the user cancels. */
  onDone: () => void;
  children: ReactNode;
}

/** Sheet for editing any kind of order. */
export const EditOrderFrame = ({ lockKey, canSave, onSave, onDone, children }: FrameProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const isBusy = useBusy(lockKey);
  const save = async () => {
    const outcome = await onSave();
    // The sheet stays open after a rejection, so that the user can try again. It closes if the change may have succeeded, or if
    // the order is gone. `done`: this change has already cancelled the order, to replace it by a new one.
    if (
      outcome.status === 'accepted' ||
      outcome.status === 'unknown' ||
      outcome.done ||
      wasOrderGone(outcome)
    )
      onDone();
  };
  return (
    <SheetFrame
      title={st('orders_edit_title')}
      onClose={onDone}
      actions={[{ text: st('word_save'), onPress: () => void save(), loading: isBusy, disabled: !canSave }]}
    >
      <View style={style.form}>{children}</View>
    </SheetFrame>
  );
};

interface Props extends Pick<FrameProps, 'lockKey' | 'onDone'> {
  symbol: ExchangeSymbol;
  /** Current values of the order. */
  order: EditedOrder;
  /** Filled quantity, in the base coin. */
  filled: Numeric;
  /** Explains which data is missing. Saving is disabled until it is loaded. */
  missing?: ReactNode;
  onSave: (edited: EditedOrder) => Promise<ChangeOutcome>;
}

/** Sheet to change the price or amount of a limit order. */
export const EditOrderForm = ({ symbol, filled, lockKey, missing, onSave, onDone, ...props }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // The values when the sheet opened: later updates of the order don't change the fields.
  const [initialValues] = useState(props.order);
  const [price, setPrice] = useState(initialValues.price);
  const [amount, setAmount] = useState(initialValues.amount);
  const isUnchanged = price === initialValues.price && amount === initialValues.amount;
  return (
    <EditOrderFrame
      lockKey={lockKey}
      canSave={!isUnchanged && !missing && Number(price) > 0 && Number(amount) > 0}
      onSave={() => onSave({ price, amount })}
      onDone={onDone}
    >
      <PriceInput symbol={symbol} label={st('word_price')} value={price} onTextChanged={setPrice} />
      <QuantityInput
        symbol={symbol}
        label={st('orders_edit_amount')}
        value={amount}
        onTextChanged={setAmount}
      />
      <View>
        <ParamsList data={[{ title: st('word_filled'), value: `${num(filled)} ${symbol.baseDisplay}` }]} />
      </View>
      {missing}
      <Text style={style.note}>{st('orders_edit_note')}</Text>
    </EditOrderFrame>
  );
};

const styles = createStyles((t) => ({
  form: { gap: 12 },
  note: { ...font.label, color: t.secondary },
}));
