/*
 * Lets the user choose what starts a round of a martingale bot: an immediate start, a delay, a
 * manual start or a listed market signal. `SignalRow` displays the current signal and opens
 * `SignalSheet`, which keeps the type and the delay as local drafts. Nothing reaches `onChange`
 * until the sheet is submitted with a complete choice; the answer then arrives through the
 * subscription made in `open`.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import {
  delaySecondsOf,
  type MarketSignal,
  type RoundSignal,
  roundSignalName,
  startAfterDelay,
  startImmediately,
  startManually,
} from '@/bot/martingale/signals';
import { RSISignalIconography } from '@/bot/screens/components/RSISignalIconography';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { Options } from '@/component/choice/Options';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';

interface Props {
  value: RoundSignal;
  onChange: (signal: RoundSignal) => void;
  /** Signals available for the pair. */
  listed?: readonly MarketSignal[];
  /** Offers to start each round manually. */
  canBeManual?: boolean;
}

/**
 * Only the type of this signal is used, as the key of the delay option; its empty delay is never
 * submitted.
 */
const delayedSignal = startAfterDelay('').signal_type;

export const SignalSheet = ({
  value,
  listed,
  canBeManual,
  onDone,
}: Omit<Props, 'onChange'> & { onDone: (signal: RoundSignal) => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const [type, setType] = useState(value.signal_type);
  // Kept apart from the type, so that typed seconds survive a switch to another option and back.
  const [seconds, setSeconds] = useState(delaySecondsOf(value));
  // Holds the error back until the first attempt to submit. From then on it follows the input,
  // because `isDelayMissing` is computed again on each render.
  const [isSubmitted, setSubmitted] = useState(false);
  // An empty text counts as 0 and a non-numeric one as NaN. The negated comparison catches both,
  // whereas `Number(seconds) <= 0` would let NaN pass.
  const isDelayMissing = type === delayedSignal && !(Number(seconds) > 0);
  const submit = () => {
    setSubmitted(true);
    if (isDelayMissing) return;
    // Has to come before the comparison of types below: when a delay changes from 60 to 90
    // seconds, the type stays the same, and that branch would return the old value with 60.
    if (type === delayedSignal) onDone(startAfterDelay(seconds));
    // An unchanged signal keeps its parameters.
    else onDone(type === value.signal_type ? value : { signal_type: type, signal_param: {} });
  };
  return (
    <SheetFrame
      title={st('bot.mtg.futures.signal.name')}
      actions={[{ text: st('trade_enter'), onPress: submit }]}
    >
      <View style={style.fields}>
        <Options
          chosen={type}
          onChoose={setType}
          // `roundSignalName` has the names for `SignalRow`: add new options there, too.
          options={[
            {
              key: startImmediately.signal_type,
              title: st('martingale_signal_immediately'),
              text: st('martingale_signal_immediately_desc'),
            },
            {
              key: delayedSignal,
              title: st('martingale_signal_wait'),
            },
            ...(canBeManual
              ? [
                  {
                    key: startManually.signal_type,
                    title: st('bot.mtg.futures.signal.handle.title'),
                  },
                ]
              : []),
            ...(listed ?? []).map((signal) => ({
              key: signal.type,
              title: signal.name,
              text: signal.description,
            })),
          ]}
        />
        {type.startsWith('rsi') && <RSISignalIconography />}
        {type === delayedSignal && (
          <TradeInputV2
            label={st('martingale_signal_seconds')}
            value={seconds}
            onTextChanged={setSeconds}
            precision={0}
            // 30 days.
            maxValue={2_592_000}
            isError={isSubmitted && isDelayMissing}
          />
        )}
        {isSubmitted && isDelayMissing && <FieldProblem text={st('martingale_signal_no_time')} />}
      </View>
    </SheetFrame>
  );
};

/** Selects the signal that starts the next round. */
export const SignalRow = ({ onChange, ...props }: Props) => {
  const st = useStr();
  const { value, listed = [] } = props;
  // The sheet starts from the value of the row at the moment of the press, and `onChange` runs
  // only if the sheet gives an answer.
  const open = () =>
    showQuestion<RoundSignal>(presentInSheet(), ({ answer }) => (
      <SignalSheet {...props} onDone={answer} />
    )).subscribe(onChange);
  return (
    <ChoiceRow
      title={st('bot.mtg.futures.signal.name')}
      value={roundSignalName(value, listed)}
      onPress={open}
    />
  );
};

const styles = createStyles(() => ({ fields: { gap: 12 } }));
