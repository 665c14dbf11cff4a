import { type ReactNode, useRef, useState } from 'react';
import { Text, type TextInput, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ProfitStop } from '@/base/trade/orderTypes';
import { profitStops } from '@/bot/grid/stopKinds';
import { DelayFields } from '@/bot/screens/components/stops/DelayFields';
import { percentResultRows } from '@/bot/screens/components/stops/resultRows';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { RadioGroup } from '@/component/choice/RadioGroup';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { useEffectOnce } from '@/component/hooks/timing';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ChoiceRow } from './ChoiceRow';
import { FieldProblem } from './FieldProblem';
import { useStopLossRequest } from './stopLossRequest';

/** Stops that end a bot automatically. */
export const stopSides = ['takeProfit', 'stopLoss'] as const;
export type StopSide = (typeof stopSides)[number];

export interface Stop {
  /** Number in the field, in its `unit`: depending on the form, a price, or a percentage or amount of profit. Empty for none. */
  level: string;
  /**
   * In forms for prices: a copied bot's stop at a profit or loss instead of a price. `level` is then empty. The user can keep
   * this stop, remove it, or replace it by a price. Example: `{ kind: 'profit_ratio', profit: '-0.2' }` for a loss of 20%.
   */
  copied?: { kind: ProfitStop; profit: string };
  /** Seconds for which the price must stay beyond the level; "0" for none. */
  delay?: string;
  /** What happens to the bot's coins. */
  closeModel?: string;
}

export const isStopSet = ({ level, copied }: Stop): boolean => Boolean(level || copied);

interface Props {
  side: StopSide;
  value: Stop;
  onChange: (stop: Stop) => void;
  /** Unit of the level, and its decimals. */
  unit: string;
  precision: number;
  /** Checks a level that the user sets. Returns an error text, or undefined if it is valid. */
  problemOf: (level: string) => string | undefined;
  /** Error text of the current stop, which may have become invalid since it was set. */
  problem?: string;
  /** Offers a delay before the stop applies. */
  hasDelay?: boolean;
  /** Choices for what happens to the bot's coins. */
  closeModels?: readonly { value: string; label: string }[];
  /** The investment, if levels are percentages of it. */
  invest?: { amount: string; coin: string };
  /** Shows what the bot would have gained or lost at a price. */
  resultOf?: (stop: Stop) => ReactNode;
}

interface SheetProps extends Omit<Props, 'onChange' | 'problem'> {
  onSet: (stop: Stop) => void;
}

const StopSheet = (props: SheetProps) => {
  const { side, value, unit, precision, problemOf, hasDelay, closeModels, invest, resultOf, onSet } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const [stop, setStop] = useState(value);
  const isDelayed = Number(value.delay) > 0;
  const [delaySettings, setDelaySettings] = useState({ isDelayed, delay: (isDelayed && value.delay) || '' });
  const [problem, setProblem] = useState<string>();
  const levelField = useRef<TextInput>(null);
  useEffectOnce(() => levelField.current?.focus());
  const change = (changes: Partial<Stop>) => {
    setProblem(undefined);
    setStop((last) => ({ ...last, ...changes }));
  };
  const submit = () => {
    const error = stop.level ? problemOf(stop.level) : undefined;
    if (error !== undefined) {
      setProblem(error);
      return;
    }
    // A copied stop stays if the user leaves the field empty.
    const newStop: Stop = { ...stop, copied: stop.level ? undefined : stop.copied };
    const delay = isStopSet(newStop) && delaySettings.isDelayed ? delaySettings.delay : '';
    onSet({
      ...newStop,
      delay: delay || '0',
      // The first close model is displayed as selected.
      closeModel: stop.closeModel ?? closeModels?.[0]?.value,
    });
  };
  const title = st(side === 'takeProfit' ? 'trade_take_profit' : 'trade_stop_loss');
  return (
    <SheetFrame
      title={title}
      actions={[
        { text: st('bot_create_stop_none'), onPress: () => onSet({ level: '', delay: '0' }) },
        { text: st('trade_enter'), onPress: submit },
      ]}
    >
      <View style={style.fields}>
        <Text style={style.note}>
          {st(side === 'takeProfit' ? 'running_stop_tp_note' : 'running_stop_sl_note')}
        </Text>
        <TradeInputV2
          ref={levelField}
          label={title}
          value={stop.level}
          onTextChanged={(level) => change({ level })}
          precision={precision}
          suffix={unit}
          isError={problem !== undefined}
        />
        <FieldProblem text={problem} />
        {invest && stop.level !== '' && (
          <ParamsList
            data={percentResultRows(
              {
                percent: side === 'stopLoss' ? `-${stop.level}` : stop.level,
                invested: invest.amount,
                coin: invest.coin,
              },
              num,
            )}
          />
        )}
        {stop.level !== '' && resultOf?.(stop)}
        {hasDelay && <DelayFields {...delaySettings} onChange={setDelaySettings} />}
        {closeModels && (
          <RadioGroup
            vertical
            options={[...closeModels]}
            selected={stop.closeModel ?? closeModels[0]?.value}
            onChange={(closeModel) => change({ closeModel: String(closeModel) })}
          />
        )}
      </View>
    </SheetFrame>
  );
};

/** Row with a take-profit or stop-loss, which opens a sheet to edit it. */
export const StopField = ({ onChange, problem, ...props }: Props) => {
  const st = useStr();
  const num = useNum();
  const { side, value, unit, precision } = props;
  const textOf = ({ level, copied }: Stop) => {
    if (copied) return profitStops[copied.kind].text(copied.profit, unit);
    return level ? num(level, { precision, coin: unit }) : undefined;
  };
  const open = () =>
    showQuestion<Stop>(presentInSheet(), ({ answer }) => <StopSheet {...props} onSet={answer} />).subscribe(
      onChange,
    );
  // Before a bot is created, its confirmation can send the user back to set a stop-loss. This opens the sheet then.
  useStopLossRequest(open, { isEnabled: side === 'stopLoss' });
  return (
    <>
      <ChoiceRow
        title={st(side === 'takeProfit' ? 'trade_take_profit' : 'trade_stop_loss')}
        value={textOf(value)}
        onPress={open}
      />
      <FieldProblem text={problem} />
    </>
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 12 },
  note: { ...font.body, color: t.secondary },
}));
