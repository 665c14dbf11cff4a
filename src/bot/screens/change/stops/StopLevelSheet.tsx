import { type ReactNode, useRef } from 'react';
import type { TextInput } from 'react-native';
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
import { useEffectOnce } from '@/component/hooks/timing';
import { type LabelledValue, ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';

const textsBySide = {
  takeProfit: { title: 'word_take_profit', button: 'running_stop_tp_button', label: 'bot_stop_gain' },
  stopLoss: { title: 'running_stop_sl', button: 'running_stop_sl_button', label: 'bot_stop_loss' },
} as const;

interface Props extends Pick<BotFormProps, 'order' | 'onDone'> {
  side: keyof typeof textsBySide;
  /** The level that is set now, in the format of `newLevel`. Empty if there is none. */
  currentLevel: string;
  /** Text of a stop that another app has set as a price or an amount. This sheet can remove it, but not edit it. */
  otherStopText?: string;
  /** Text of the input field, in `unit` and without a minus. */
  typedLevel: string;
  onLevelTyped: (level: string) => void;
  /**
   * The level to send, by default `typedLevel`. A stop-loss in percent adds a minus for a loss: "-5" ends the bot at a loss of 5%,
   * "5" when its profit falls to 5%.
   */
  newLevel?: string;
  /** Button in the input field that switches between loss and profit, and so changes the sign of `newLevel`. */
  sign?: ReactNode;
  unit: string;
  /** The displayed bot with live prices. */
  bot: ExchangeOrder | undefined;
  /** Returns an error text for the level, given the state of the bot. */
  problemOf: (bot: ExchangeOrder | undefined) => string | undefined;
  /** Current profit or loss, for comparison. */
  earned: LabelledValue;
  /** Rows with the total profit at the level, if that is a percentage. */
  results?: readonly LabelledValue[];
  notes: readonly string[];
  /** An empty level removes the stop, without validation. Others are validated again with `problemNow` before the request. */
  onSend: (level: string, problemNow: Validation['problemNow']) => Promise<ChangeOutcome>;
  /** Shown above the input field. */
  children?: ReactNode;
}

/** Sheet to set, change or remove a stop at a profit or loss: an amount for copies (`CopyStop`), a percentage for other bots. */
export const StopLevelSheet = (props: Props) => {
  const {
    order,
    bot,
    side,
    currentLevel,
    typedLevel,
    onLevelTyped,
    unit,
    problemOf,
    earned,
    results = [],
    notes,
    onSend,
    onDone,
    children,
  } = props;
  const st = useStr();
  const isBusy = useBusy(botLockKey(order));
  const { newLevel = typedLevel, sign, otherStopText } = props;
  const levelField = useRef<TextInput>(null);
  useEffectOnce(() => levelField.current?.focus());
  const errorText = problemOf(bot);
  const { title, button, label } = textsBySide[side];
  // Reads the latest state, as the view updates with a delay.
  const problemNow = () => problemOf(botWithProfit(order.id).read());
  const send = async (level: string) => {
    const { status } = await onSend(level, problemNow);
    if (status === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={st(title)}
      onClose={onDone}
      actions={[
        ...(currentLevel || otherStopText
          ? [{ text: st('running_stop_remove'), onPress: () => void send(''), disabled: isBusy }]
          : []),
        {
          text: st(button),
          onPress: () => {
            // The view shows the error as soon as it updates.
            if (problemNow() === undefined) void send(newLevel);
          },
          loading: isBusy,
          disabled: !isPositive(typedLevel) || newLevel === currentLevel || errorText !== undefined,
        },
      ]}
    >
      <VerticalStack>
        {children}
        <TradeInputV2
          ref={levelField}
          // The label "Loss" would be wrong for a stop-loss whose sign can be changed to a profit.
          label={st(sign ? title : label)}
          prefix={sign}
          value={typedLevel}
          onTextChanged={onLevelTyped}
          precision={2}
          suffix={unit}
          isError={errorText !== undefined}
        />
        <Notes notes={[errorText !== undefined && { text: errorText, isWarning: true }]} />
        <ParamsList
          data={[...(otherStopText ? [{ title: st(title), value: otherStopText }] : []), earned, ...results]}
        />
        <Notes notes={notes.map((text) => ({ text }))} />
      </VerticalStack>
    </SheetFrame>
  );
};
