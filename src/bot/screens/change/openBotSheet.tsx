import { type ComponentType, useMemo, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { isClosing } from '@/bot/card/botState';
import { botLockKey } from '@/bot/change/changeBot';
import { useBotOrder } from '@/bot/live/botOrders';
import { useLiveBots } from '@/bot/live/useLiveBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { useBusy, useFormKey } from '@/change/busy';
import { FormScope } from '@/component/form/FormScope';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';

// Sheets about a running bot. Most have a form that changes it, for example its stops. `botSheet` creates the functions that open
// them. Around the form, it follows the latest record of the bot: if the bot ends meanwhile, a notice replaces the form, and if a
// change was rejected because another device has changed the bot, the form starts again with the new values.

export interface BotFormProps {
  /**
   * The latest record of the bot. Profits would change with each price, so they are missing. `order.recordWhenOpened` is the
   * record with which the form opened: changes are rejected if a value on which they depend has changed since.
   */
  order: ExchangeOrder;
  /** Closes the sheet. */
  onDone: () => void;
}

/** Props with which a sheet opens, without those of a single form. */
interface SheetProps extends Pick<BotFormProps, 'onDone'> {
  /** The bot as it was when the sheet opened. */
  order: ExchangeOrder;
}

/** Returns the latest record of the bot, or undefined if it has ended since the sheet opened. */
const useRunningBot = (initialBot: ExchangeOrder): ExchangeOrder | undefined => {
  // Keeps the bot up to date while the sheet is visible.
  useLiveBots();
  const latestBot = useBotOrder(initialBot.id) ?? initialBot;
  return latestBot.isRunning ? latestBot : undefined;
};

const EndedBotNotice = ({ hasEnded, onDone }: Pick<BotFormProps, 'onDone'> & { hasEnded: boolean }) => {
  const st = useStr();
  return (
    <SheetFrame
      title={st(hasEnded ? 'running_ended_title' : 'bot_card_closing')}
      actions={[{ text: st('got_it_title'), onPress: onDone }]}
    />
  );
};

/** Loads the file of a form, whose default export is the component. */
export type LoadForm<Props> = () => Promise<{ default: ComponentType<Props> }>;
/** Default for forms that need no props besides `BotFormProps`. */
export type NoExtraProps = Record<never, never>;

interface FormAndProps<Extra> {
  Form: ComponentType<BotFormProps & Extra>;
  props: SheetProps & Extra;
}

/** Passes `latestBot` to the form as `order`, with the record that it had when the form opened. */
const FormWithOpenedRecord = <Extra extends NoExtraProps>({
  Form,
  props,
  latestBot,
}: FormAndProps<Extra> & { latestBot: ExchangeOrder }) => {
  // The state keeps the first record, while `latestBot` is updated.
  const [recordWhenOpened] = useState(latestBot);
  const order = useMemo(() => ({ ...latestBot, recordWhenOpened }), [latestBot, recordWhenOpened]);
  return <Form {...props} order={order} />;
};

const RunningBotForm = <Extra extends NoExtraProps>({ Form, props }: FormAndProps<Extra>) => {
  const { order: initialBot, onDone } = props;
  const runningBot = useRunningBot(initialBot);
  // Opens the form again after a change was rejected because another device has changed the bot.
  const formKey = useFormKey(botLockKey(initialBot));
  // A change by this form is in progress. It can close the bot itself, so the form stays until the outcome is known.
  const isBusy = useBusy(botLockKey(initialBot));
  // Users can also open a sheet about a bot that is closing already, such as the explanation of its grid profit. That sheet stays.
  const wasClosingBefore = isClosing(initialBot);
  /** Another device or a stop has begun to close the bot while the sheet is open. */
  const hasBegunClosing = runningBot !== undefined && isClosing(runningBot) && !wasClosingBefore && !isBusy;
  return runningBot && !hasBegunClosing ? (
    <FormScope version={formKey}>
      <FormWithOpenedRecord Form={Form} props={props} latestBot={runningBot} />
    </FormScope>
  ) : (
    <EndedBotNotice hasEnded={!runningBot} onDone={onDone} />
  );
};

/** Second argument of the functions that `botSheet` creates: the further props of the form, if it has any. */
type ExtraArgument<Extra> = NoExtraProps extends Extra ? [] : [extra: Extra];

/**
 * Creates a function that opens a sheet about a running bot, which is loaded on demand. For example, for a form with the further
 * prop `side`, it is called as `open(bot, { side: 'stopLoss' })`, and for a form without further props as `open(bot)`.
 */
export const botSheet =
  <Extra extends NoExtraProps = NoExtraProps>(load: LoadForm<BotFormProps & Extra>) =>
  (order: ExchangeOrder, ...[extra]: ExtraArgument<Extra>) => {
    const loadSheet = async () => {
      const { default: Form } = await load();
      return { default: (props: SheetProps & Extra) => <RunningBotForm Form={Form} props={props} /> };
    };
    // TypeScript can't infer this type, as it doesn't know yet whether there is an `extra`.
    const props = { ...extra, order } as Pick<SheetProps, 'order'> & Extra;
    openLazySheet(loadSheet, props);
  };
