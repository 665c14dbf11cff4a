/*
 * Lets the user set, change or remove the stop-loss of a martingale bot, for the whole investment
 * or for the open round only. `StopLossRow` shows the current percentage and opens a sheet with
 * the fee rate and the investment. The sheet edits one percentage and a scope, and combines them
 * into a `StopLoss` only on submission. The answer reaches `onChange` through the subscription,
 * while cancelling closes the sheet without one.
 */
import { useRef, useState } from 'react';
import { Text, type TextInput, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useFeeRate } from '@/bot/grid/feeRate';
import { isPositive } from '@/bot/isPositive';
import { lossStopProblem } from '@/bot/martingale/fields';
import { percentResultRows } from '@/bot/screens/components/stops/resultRows';
import { ChoiceRow } from '@/bot/screens/create/components/ChoiceRow';
import { FieldProblem } from '@/bot/screens/create/components/FieldProblem';
import { PercentField } from '@/bot/screens/create/components/PercentField';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { LinkButton } from '@/component/form/LinkButton';
import { useEffectOnce } from '@/component/hooks/timing';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/**
 * Percentages, of which at most one is set. `stopLoss` refers to the whole investment, `unrealizedStopLoss` to the current round.
 */
interface StopLoss {
  stopLoss: string;
  unrealizedStopLoss: string;
}

/**
 * Base of each result: spreading it and then setting one field clears the other, which keeps at
 * most one percentage set.
 */
const noStop: StopLoss = { stopLoss: '', unrealizedStopLoss: '' };

interface SheetProps {
  value: StopLoss;
  /** Taker fee rate as a fraction; empty while loading. */
  fee: string;
  invest: string;
  /** Coin of the investment. */
  coin: string;
  onDone: (stop: StopLoss) => void;
  onCancel: () => void;
}

const StopLossSheet = ({ value, fee, invest, coin, onDone, onCancel }: SheetProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // Without a stop-loss both texts are empty, so the sheet starts with the whole investment.
  const [isOpenRoundOnly, setOpenRoundOnly] = useState(value.unrealizedStopLoss !== '');
  // One text serves both scopes, so a switch of the tab keeps the percentage. As at most one field
  // is set, `||` picks that one, or an empty text if there is none.
  const [percent, setPercent] = useState(value.unrealizedStopLoss || value.stopLoss);
  const [problem, setProblem] = useState<string>();
  const percentField = useRef<TextInput>(null);
  // The ref is empty during the first render, so the field can only be focused from an effect.
  useEffectOnce(() => percentField.current?.focus());
  // Looks at the stored value, not at the typed text: the link that removes the stop-loss appears
  // only if there is one to remove.
  const hasStop = value.stopLoss !== '' || value.unrealizedStopLoss !== '';
  const submit = () => {
    // An empty percentage, or 0, removes the stop-loss.
    if (!isPositive(percent)) {
      onDone(noStop);
      return;
    }
    // Undefined means that the percentage is acceptable. With the open round selected, 10 is then
    // answered as an empty `stopLoss` and an `unrealizedStopLoss` of 10. Otherwise the sheet stays
    // open and shows the problem below the field.
    const error = lossStopProblem(percent, fee);
    if (error === undefined)
      onDone({ ...noStop, [isOpenRoundOnly ? 'unrealizedStopLoss' : 'stopLoss']: percent });
    else setProblem(error);
  };
  return (
    <SheetFrame
      title={st('trade_stop_loss')}
      actions={[
        { text: st('button_cancel'), onPress: onCancel },
        { text: st('trade_enter'), onPress: submit },
      ]}
    >
      <View style={style.fields}>
        <SliderTopBar
          items={[{ title: st('martingale_stop_whole') }, { title: st('martingale_stop_open') }]}
          index={isOpenRoundOnly ? 1 : 0}
          onSelected={(index) => setOpenRoundOnly(index === 1)}
        />
        <PercentField
          ref={percentField}
          label={st('trade_stop_loss')}
          value={percent}
          onTextChanged={(text) => {
            // The problem belongs to the percentage that was submitted, so an edit clears it. The
            // new text isn't checked until the next submission.
            setProblem(undefined);
            setPercent(text);
          }}
          maxValue={100}
          isError={problem !== undefined}
        />
        <FieldProblem text={problem} />
        {isPositive(percent) && (
          <ParamsList data={percentResultRows({ percent: `-${percent}`, invested: invest, coin }, num)} />
        )}
        <Text style={style.text}>
          {st(isOpenRoundOnly ? 'martingale_stop_open_text' : 'martingale_stop_whole_text')}
        </Text>
        {hasStop && <LinkButton text={st('bot_create_stop_none')} onPress={() => onDone(noStop)} />}
      </View>
    </SheetFrame>
  );
};

/** Asks for the stop-loss of a martingale. Completes without a value if the user leaves the sheet. */
const showMartingaleStopLossSheet = (settings: Omit<SheetProps, 'onDone' | 'onCancel'>) =>
  showQuestion<StopLoss>(presentInSheet(), ({ answer, close }) => (
    <StopLossSheet {...settings} onDone={answer} onCancel={close} />
  ));

interface Props {
  /** Determines the fee rate, and the coin of the investment. */
  symbol: ExchangeSymbol;
  invest: string;
  value: StopLoss;
  onChange: (stop: StopLoss) => void;
}

export const StopLossRow = ({ symbol, invest, value, onChange }: Props) => {
  const st = useStr();
  const num = useNum();
  const fee = useFeeRate(symbol, 'taker');
  const { stopLoss, unrealizedStopLoss } = value;
  // Converts a percentage to the fraction that the formatter takes: "10" becomes 0.1. Callers have
  // to leave out empty texts, since `Number('')` is 0 and the row would show a stop-loss of 0%
  // instead of none.
  const percent = (text: string) => num(Number(text) / 100, { style: 'percent', precision: 2 });
  return (
    <ChoiceRow
      title={st('trade_stop_loss')}
      value={
        unrealizedStopLoss
          ? st('martingale_stop_of_open', { percent: percent(unrealizedStopLoss) })
          : stopLoss && percent(stopLoss)
      }
      onPress={() =>
        showMartingaleStopLossSheet({ value, fee, invest, coin: symbol.quote }).subscribe(onChange)
      }
    />
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 12 },
  text: { ...font.body, color: t.secondary },
}));
