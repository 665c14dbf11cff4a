import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { botLockKey } from '@/bot/change/changeBot';
import type { Validation } from '@/bot/change/repeatValidation';
import { isPositive } from '@/bot/isPositive';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { BotFormProps } from '@/bot/screens/change/openBotSheet';
import { Notes } from '@/bot/screens/components/Notes';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { useBusy } from '@/change/busy';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { type LabelledValue, ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';

const textsBySide = {
  takeProfit: { title: 'word_take_profit', button: 'running_stop_tp_button', label: 'bot_stop_gain' },
  stopLoss: { title: 'running_stop_sl', button: 'running_stop_sl_button', label: 'bot_stop_loss' },
} as const;

interface Props extends Pick<BotFormProps, 'order' | 'onDone'> {
  side: keyof typeof textsBySide;
  /** Current level, with a sign only if `signedLevel` is used; empty if not set. */
  currentLevel: string;
  /** Description of a current stop that can't be edited here. */
  other?: string;
  /** Level as typed, in `unit` and without a sign. */
  level: string;
  onLevel: (level: string) => void;
  /** For stops that can be a profit or a loss: the level with its sign, and the control that changes the sign. */
  signedLevel?: string;
  sign?: ReactNode;
  unit: string;
  /** The displayed bot with live prices. */
  bot: ExchangeOrder | undefined;
  /** Returns an error text for the level, given the state of the bot. */
  problemOf: (bot: ExchangeOrder | undefined) => string | undefined;
  /** Current profit or loss, for comparison. */
  earned: LabelledValue;
  /** Total profit at the level, if that is a percentage. */
  result?: LabelledValue;
  notes: readonly string[];
  /** An empty level removes the stop, without a check. Others are checked again with `problemNow`, against the bot's latest state. */
  onSend: (level: string, problemNow: Validation['problemNow']) => Promise<ChangeOutcome>;
  /** Shown above the input field. */
  children?: ReactNode;
}

/** Sheet to set, change or remove a stop at a profit or loss. */
export const StopLevelSheet = (props: Props) => {
  const {
    order,
    bot,
    side,
    currentLevel,
    level,
    onLevel,
    unit,
    problemOf,
    earned,
    result,
    notes,
    onSend,
    onDone,
    children,
  } = props;
  const st = useStr();
  const isBusy = useBusy(botLockKey(order));
  const { signedLevel = level, sign, other } = props;
  const problem = problemOf(bot);
  const { title, button, label } = textsBySide[side];
  // Reads the latest state, as the view updates with a delay.
  const problemNow = () => problemOf(botWithProfit(order.id).read());
  const send = async (sentLevel: string) => {
    const { status } = await onSend(sentLevel, problemNow);
    if (status === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={st(title)}
      onClose={onDone}
      actions={[
        ...(currentLevel || other
          ? [{ text: st('running_stop_remove'), onPress: () => void send(''), disabled: isBusy }]
          : []),
        {
          text: st(button),
          onPress: () => {
            // The view shows the error as soon as it updates.
            if (problemNow() === undefined) void send(signedLevel);
          },
          loading: isBusy,
          disabled: !isPositive(level) || signedLevel === currentLevel || problem !== undefined,
        },
      ]}
    >
      <VerticalStack>
        {children}
        <TradeInputV2
          // The label "Loss" would be wrong for a stop-loss whose sign can be changed to a profit.
          label={st(sign ? title : label)}
          prefix={sign}
          value={level}
          onTextChanged={onLevel}
          precision={2}
          suffix={unit}
          isError={problem !== undefined}
        />
        <Notes notes={[problem !== undefined && { text: problem, isWarning: true }]} />
        <ParamsList
          data={[...(other ? [{ title: st(title), value: other }] : []), earned, ...(result ? [result] : [])]}
        />
        <Notes notes={notes.map((text) => ({ text }))} />
      </VerticalStack>
    </SheetFrame>
  );
};
