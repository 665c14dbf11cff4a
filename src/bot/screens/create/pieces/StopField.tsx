import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { ProfitStop } from '@/base/trade/orderTypes';
import { profitStops } from '@/bot/grid/stopKinds';
import { DelayFields } from '@/bot/screens/components/stops/DelayFields';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { RadioGroup } from '@/component/choice/RadioGroup';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { ChoiceRow } from './ChoiceRow';
import { FieldProblem } from './FieldProblem';

/** A bot can end by its gain and by its loss. */
export const stopSides = ['takeProfit', 'stopLoss'] as const;
export type StopSide = (typeof stopSides)[number];

/** What ends a bot by itself. Empty texts are not set. */
export interface Stop {
  /** A price, or whatever the form counts in. */
  level: string;
  /** Of one that another bot had, and that goes by the profit: its level is no price, and can't be typed here. */
  kind?: ProfitStop;
  /** Seconds for which the price must hold; "0" for none. */
  delay?: string;
  /** What becomes of the bot's coins. */
  closeModel?: string;
}

interface Props {
  side: StopSide;
  value: Stop;
  onChange: (stop: Stop) => void;
  /** What the level is counted in, as it is shown, and its decimals. */
  unit: string;
  precision: number;
  /** Says what is wrong with a level, at the price of that moment; nothing where all is well. */
  problemOf: (level: string) => string | undefined;
  /** Why the one that is set doesn't fit any more. */
  problem?: string;
  hasDelay?: boolean;
  closeModels?: readonly { value: string; label: string }[];
}

interface SheetProps extends Omit<Props, 'onChange' | 'problem'> {
  onSet: (stop: Stop) => void;
}

const StopSheet = ({ side, value, unit, precision, problemOf, hasDelay, closeModels, onSet }: SheetProps) => {
  const st = useStr();
  const style = useStyle(styles);
  const [stop, setStop] = useState<Stop>(value.kind ? { ...value, kind: undefined, level: '' } : value);
  const isDelayed = Number(value.delay) > 0;
  const [wait, setWait] = useState({ isDelayed, delay: (isDelayed && value.delay) || '' });
  const [problem, setProblem] = useState<string>();
  const change = (part: Partial<Stop>) => {
    setProblem(undefined);
    setStop((last) => ({ ...last, ...part }));
  };
  const set = () => {
    // Without a price in its place, the one that was taken over stays.
    const { level, kind } = stop.level ? stop : value;
    const wrong = stop.level ? problemOf(stop.level) : undefined;
    if (wrong === undefined)
      onSet({
        ...stop,
        ...(kind && { level, kind }),
        delay: ((stop.level || kind) && wait.isDelayed && wait.delay) || '0',
        // What the sheet shows as chosen is chosen.
        closeModel: stop.closeModel ?? closeModels?.[0]?.value,
      });
    else setProblem(wrong);
  };
  const title = st(side === 'takeProfit' ? 'trade_take_profit' : 'trade_stop_loss');
  return (
    <SheetFrame
      title={title}
      actions={[
        { text: st('bot_create_stop_none'), onPress: () => onSet({ level: '', delay: '0' }) },
        { text: st('trade_enter'), onPress: set },
      ]}
    >
      <View style={style.fields}>
        <Text style={style.note}>
          {st(side === 'takeProfit' ? 'bot_create_tp_does' : 'bot_create_sl_does')}
        </Text>
        <TradeInputV2
          label={title}
          value={stop.level}
          onTextChanged={(level) => change({ level })}
          precision={precision}
          suffix={unit}
          isWrong={problem !== undefined}
        />
        <FieldProblem text={problem} />
        {hasDelay && <DelayFields {...wait} onChange={setWait} />}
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

/** A take-profit or stop-loss: a row that shows it, and the sheet in which it is set. */
export const StopField = ({ onChange, problem, ...props }: Props) => {
  const st = useStr();
  const num = useNum();
  const { side, value, unit, precision } = props;
  const textOf = ({ level, kind }: Stop) => {
    if (!level) return undefined;
    return kind ? profitStops[kind].text(level, unit) : num(level, { precision, coin: unit });
  };
  const open = () =>
    ask<Stop>(inSheet(), ({ answer }) => <StopSheet {...props} onSet={(stop) => answer(stop)()} />).subscribe(
      onChange,
    );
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
