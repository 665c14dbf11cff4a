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
  /** What the user chose, such as the amount: a retry after a lost response is recognized by it. */
  dedupeKey: unknown;
  /** Error text that blocks all amounts, including retries. */
  blockingProblem?: string;
  /** The server's check of this amount. Only accepted amounts can be sent. */
  check: PreviewResult<PreviewInfo>;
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
    dedupeKey: requestKey,
    check,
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
  // The balance may be reduced already, so a retry is accepted even if it exceeds the limits.
  const mayBeSent = useBusyOrUnanswered(botLockKey({ id }), requestKey);
  // The balance can change before the response arrives: until then the sheet shows the rows as they were sent.
  const [sentRows, setSentRows] = useState<readonly LabelledValue[]>();
  const { label, value, onChange, coin, decimals, min, max } = amount;
  const enteredAmount = new SafeDecimal(value);
  const maxText = isPositive(max)
    ? new SafeDecimal(max).toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).toFixed()
    : undefined;
  /** Rounded so that the amount in the message is accepted. */
  const limitText = (limit: string, rounding: 'ceil' | 'floor') =>
    num(limit, { precision: decimals, coin, rounding });
  const limitProblem = () => {
    if (!enteredAmount.greaterThan(0)) return undefined;
    if (max !== undefined && enteredAmount.greaterThan(max))
      return st('running_amount_most', { amount: limitText(max, 'floor') });
    if (min !== undefined && enteredAmount.lessThan(min))
      return st('running_amount_least', { amount: limitText(min, 'ceil') });
    return undefined;
  };
  const rejection =
    check.info?.check_result === false ? (props.rejectionText ?? rejectedFor(check.info.reason)) : undefined;
  const errorText =
    props.blockingProblem ?? (mayBeSent ? undefined : ((amount.problem || limitProblem()) ?? rejection));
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
          disabled:
            !enteredAmount.greaterThan(0) ||
            errorText !== undefined ||
            // A retry only waits for the check, whatever its result.
            (mayBeSent ? check.isLoading : !check.info?.check_result),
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
        <ParamsList data={(isBusy && sentRows) || rows} />
        <Notes
          notes={[
            check.error !== undefined && { text: st('running_check_failed'), isWarning: true },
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
