import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { botLockKey } from '@/bot/change/changeBot';
import { rejectedFor } from '@/bot/change/reasons';
import type { PreviewInfo, PreviewResult } from '@/bot/change/useChangePreview';
import { isPositive } from '@/bot/isPositive';
import { type Note, Notes } from '@/bot/screens/components/Notes';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { useBusy } from '@/change/busy';
import { useBusyOrUnanswered } from '@/change/recovery/unanswered';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { LinkRow } from '@/component/row/LinkRow';
import { type LabelledValue, ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import { ErrorText } from '@/component/text/ErrorText';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface AmountProps {
  /** Id of the bot. */
  id: string;
  title: string;
  onClose: () => void;
  /** Shown above everything else. */
  header?: ReactNode;
  /** Tabs, such as for adding and taking out. */
  tabs?: { titles: readonly string[]; index: number; onSelected: (index: number) => void };
  amount: {
    label: string;
    value: string;
    onChange: (text: string) => void;
    coin: string;
    decimals: number;
    /** Minimum and maximum. Undefined while loading. */
    min?: string;
    max?: string;
    /** Error text that is more specific than the one for the limits. */
    problem?: string;
  };
  /** What the user chose, such as the amount. A retry after a lost response has the same key. */
  dedupeKey: unknown;
  /** Error text that blocks all amounts, including retries. */
  blockingProblem?: string;
  /** The server's preview of this amount. Only accepted amounts can be sent. */
  preview: PreviewResult<PreviewInfo>;
  /** Replaces the server's reason for a rejection. */
  rejectionText?: string;
  rows: readonly (LabelledValue | '' | false | undefined)[];
  notes?: readonly (Note | false | undefined)[];
  link?: { text: string; onPress: () => void };
  /** Button label with the amount, such as "Add 20 USDT". */
  action: string;
  onSend: () => void;
  children?: ReactNode;
}

/** Layout of all sheets with an amount: the input field with its limits, the effects of the change and a button. */
export const AmountSheet = (props: AmountProps) => {
  const {
    id,
    title,
    onClose,
    tabs: tabBar,
    amount,
    dedupeKey,
    preview,
    notes = [],
    link,
    action,
    onSend,
  } = props;
  const rows = props.rows.filter((row) => typeof row === 'object');
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const isBusy = useBusy(botLockKey({ id }));
  // This amount is being sent, or was sent earlier without a response. The balance may be reduced by it already, so the checks that
  // compare the amount with the balance don't apply: its limits, `amount.problem` and the result of the preview.
  const mayHaveBeenSent = useBusyOrUnanswered(botLockKey({ id }), dedupeKey);
  // The balance can change before the response arrives: until then, the sheet shows the rows as they were at the tap.
  const [sentRows, setSentRows] = useState<readonly LabelledValue[]>();
  const { label, value, onChange, coin, decimals, min, max } = amount;
  const enteredAmount = new SafeDecimal(value);
  const isTyped = enteredAmount.greaterThan(0);
  const maxText = isPositive(max)
    ? new SafeDecimal(max).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).toFixed()
    : undefined;
  /** Rounded so that the amount in the message is accepted. */
  const limitText = (limit: string, rounding: 'ceil' | 'floor') =>
    num(limit, { precision: decimals, coin, rounding });
  const limitProblem = () => {
    if (!isTyped) return undefined;
    if (max !== undefined && enteredAmount.greaterThan(max))
      return st('running_amount_most', { amount: limitText(max, 'floor') });
    if (min !== undefined && enteredAmount.lessThan(min))
      return st('running_amount_least', { amount: limitText(min, 'ceil') });
    return undefined;
  };
  const rejection =
    preview.info?.check_result === false
      ? (props.rejectionText ?? rejectedFor(preview.info.reason))
      : undefined;
  const findProblem = () => {
    if (props.blockingProblem !== undefined) return props.blockingProblem;
    if (mayHaveBeenSent) return undefined;
    if (amount.problem) return amount.problem;
    return limitProblem() ?? rejection;
  };
  const errorText = findProblem();
  const canSend = () => {
    if (!isTyped || errorText !== undefined) return false;
    // A retry only waits until the preview has loaded, as it shows the effects of the change.
    if (mayHaveBeenSent) return !preview.isLoading;
    return preview.info?.check_result ?? false;
  };
  return (
    <SheetFrame
      title={title}
      onClose={onClose}
      actions={[
        {
          text: action,
          onPress: () => {
            setSentRows(rows);
            onSend();
          },
          loading: isBusy,
          disabled: !canSend(),
        },
      ]}
    >
      <VerticalStack>
        {props.header}
        {tabBar && (
          <SliderTopBar
            items={tabBar.titles.map((name) => ({ title: name }))}
            index={tabBar.index}
            onSelected={tabBar.onSelected}
          />
        )}
        <View style={style.field}>
          <TradeInputV2
            label={label}
            value={value}
            onTextChanged={onChange}
            precision={decimals}
            isError={errorText !== undefined}
            suffix={
              <View style={style.suffix}>
                <Text style={style.unit}>{coin}</Text>
                <TouchableOpacity
                  disabled={!maxText}
                  onPress={() => maxText && onChange(maxText)}
                  style={style.maxButton}
                >
                  <Text style={[style.allText, !maxText && style.unit]}>{st('running_amount_all')}</Text>
                </TouchableOpacity>
              </View>
            }
          />
          {errorText !== undefined && <ErrorText style={style.errorText}>{errorText}</ErrorText>}
        </View>
        {props.children}
        <ParamsList data={isBusy && sentRows ? sentRows : rows} />
        <Notes
          notes={[
            preview.error !== undefined && { text: st('running_check_failed'), isWarning: true },
            ...notes,
          ]}
        />
        {link && <LinkRow {...link} />}
      </VerticalStack>
    </SheetFrame>
  );
};

const styles = createStyles((t) => ({
  field: { gap: 4 },
  suffix: { flexDirection: 'row', alignItems: 'center' },
  unit: { ...font.label, color: t.secondary },
  maxButton: { minWidth: 44, height: 44, alignItems: 'flex-end', justifyContent: 'center' },
  allText: { ...font.label, fontWeight: '600', color: t.accent },
  errorText: { ...font.label, color: t.error },
}));
