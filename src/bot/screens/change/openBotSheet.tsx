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

// Sheets with a form that changes a running bot, such as its stops. `botSheet` creates the functions that open them. Around the
// form, it follows the latest record of the bot: if the bot ends meanwhile, a notice replaces the form, and if a change was
// rejected because another device has changed the bot, the form starts again with the new values.

export interface BotFormProps {
  /**
   * The latest record of the bot. Profits would change with each price, so they are missing. `order.opened` is the record with
   * which the form opened: changes are rejected if a value on which they depend has changed since.
   */
  order: ExchangeOrder;
  /** Closes the sheet. */
  onDone: () => void;
}

/** Props with which a sheet opens, without those of a single form. */
interface SheetProps extends Pick<BotFormProps, 'onDone'> {
  order: ExchangeOrder;
}

/** Returns the latest version of the bot, or undefined if it has ended since the sheet opened. */
const useRunningBot = ({ order }: SheetProps): ExchangeOrder | undefined => {
  // Keeps the bot up to date while the sheet is visible.
  useLiveBots();
  const latest = useBotOrder(order.id) ?? order;
  return latest.isRunning ? latest : undefined;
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

/** Passes the record with which the form opened as `order.opened`. */
const FormWithOpenedRecord = <Extra extends NoExtraProps>({ Form, props }: FormAndProps<Extra>) => {
  // The state keeps the first record, while `props.order` is updated.
  const [opened] = useState(props.order);
  const order = useMemo(() => ({ ...props.order, opened }), [props.order, opened]);
  return <Form {...props} order={order} />;
};

const RunningBotForm = <Extra extends NoExtraProps>({ Form, props }: FormAndProps<Extra>) => {
  const runningBot = useRunningBot(props);
  // Opens the form again after a change was rejected because another device has changed the bot.
  const formKey = useFormKey(botLockKey(props.order));
  // A change by this form is in progress. It can close the bot itself, so the form stays until the outcome is known.
  const isBusy = useBusy(botLockKey(props.order));
  // `props.order` is the bot as it was when the sheet opened. If it was already closing then, the sheet only explains a figure, and
  // stays.
  const wasClosingBefore = isClosing(props.order);
  /** Another device or a stop has begun to close the bot while the sheet is open. */
  const hasBegunClosing = runningBot !== undefined && isClosing(runningBot) && !wasClosingBefore && !isBusy;
  return runningBot && !hasBegunClosing ? (
    <FormScope version={formKey}>
      <FormWithOpenedRecord Form={Form} props={{ ...props, order: runningBot }} />
    </FormScope>
  ) : (
    <EndedBotNotice hasEnded={!runningBot} onDone={props.onDone} />
  );
};

/**
 * Creates a function that opens a sheet to change a running bot. If the form has further props, they are its second argument. The
 * sheet is loaded on demand.
 */
export const botSheet =
  <Extra extends NoExtraProps = NoExtraProps>(load: LoadForm<BotFormProps & Extra>) =>
  (order: ExchangeOrder, ...[extra]: NoExtraProps extends Extra ? [] : [extra: Extra]) => {
    const loadSheet = async () => {
      const { default: Form } = await load();
      return { default: (props: SheetProps & Extra) => <RunningBotForm Form={Form} props={props} /> };
    };
    const props = { ...extra, order } as Pick<SheetProps, 'order'> & Extra;
    openLazySheet(loadSheet, props);
  };
