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
import { wasOrderGone } from '@/order/submit/orderGone';

interface FrameProps {
  /** What takes one change of the order at a time. */
  lockKey: string;
  canSave: boolean;
  onSave: () => Promise<ChangeOutcome>;
  onDone: () => void;
  children: ReactNode;
}

/** The sheet around the fields of an order that is being changed, whichever kind it is of. */
export const EditOrderFrame = ({ lockKey, canSave, onSave, onDone, children }: FrameProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const isBusy = useBusy(lockKey);
  const save = async () => {
    const end = await onSave();
    // A refusal before anything was sent leaves the order as it was, and the user to try again, unless it has gone.
    if (end.end === 'accepted' || end.end === 'unknown' || end.done || wasOrderGone(end)) onDone();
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
  /** The order as it is. */
  order: EditedOrder;
  filled: Numeric;
  /** Says what a change needs that isn't known: it waits for that. */
  missing?: ReactNode;
  onSave: (edited: EditedOrder) => Promise<ChangeOutcome>;
}

/** The sheet in which a limit order gets another price or amount. */
export const EditOrderForm = ({ symbol, filled, lockKey, missing, onSave, onDone, ...props }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const [before] = useState(props.order);
  const [price, setPrice] = useState(before.price);
  const [amount, setAmount] = useState(before.amount);
  const isSame = price === before.price && amount === before.amount;
  return (
    <EditOrderFrame
      lockKey={lockKey}
      canSave={!isSame && !missing && Number(price) > 0 && Number(amount) > 0}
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
