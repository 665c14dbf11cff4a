/*
 * Lays out the last step before coins are sent: receiver, amount with its approximate worth,
 * details, warning and note, above a cancel and a confirm button. It holds no state and sends
 * nothing itself, but passes both decisions to the caller's handlers.
 */
import type { ComponentProps, ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { useCoinValue } from '@/wallet/worth/coinValue';

interface Props {
  title: string;
  /** Receiver of the coins. */
  receiver?: ReactNode;
  /** Name in the balances, and displayed name. */
  coin: { id: string; name: string };
  amount: string;
  /**
   * Takes its type from `ParamsList`, so the rows that callers build follow any change to that
   * component.
   */
  details: ComponentProps<typeof ParamsList>['data'];
  warning?: ReactNode;
  note: string;
  /** Label of the confirmation button. */
  confirmText: string;
  /**
   * Reaches the sheet through the `handlers` rest object, together with `onCancel`.
   */
  onOk: () => void;
  onCancel: () => void;
}

/** Confirmation of a withdrawal or internal transfer. */
export const WithdrawalConfirmation = ({
  title,
  receiver,
  coin,
  amount,
  details,
  warning,
  note,
  confirmText,
  ...handlers
}: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // The worth is looked up by `coin.id`, but the amount is printed with `coin.name`, so the two
  // must not be swapped. Without a text for the worth, its line is left out.
  const valueText = useCoinValue(coin.id).approximateValue(amount);
  return (
    <SheetContentWrap
      title={title}
      content={
        <View style={style.content}>
          {receiver}
          <View style={style.sum}>
            <Text style={style.amount}>{num(amount, { coin: coin.name })}</Text>
            {valueText && <Text style={style.valueText}>{valueText}</Text>}
          </View>
          <ParamsList omitEmpty data={details} />
          {warning}
          <Text style={style.note}>{note}</Text>
        </View>
      }
      cancelButton={st('button_cancel')}
      onCancel={handlers.onCancel}
      confirmButton={confirmText}
      onConfirm={handlers.onOk}
    />
  );
};

/**
 * The margin of `sum` adds to the gap of `content`, so the amount stands 16 + 8 = 24 above the
 * details.
 */
const styles = createStyles((t) => ({
  content: { gap: 16 },
  sum: { gap: 4, marginBottom: 8 },
  amount: {
    ...font.figure,
    fontWeight: '600',
    color: t.accent,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
  valueText: {
    ...font.body,
    color: t.secondary,
    textAlign: 'center',
    fontVariant: ['tabular-nums'],
  },
  note: { ...font.label, color: t.secondary },
}));
