import { type ComponentType, useMemo, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { isClosing } from '@/bot/card/botState';
import { tipsOf } from '@/bot/card/presentations';
import { botLockKey } from '@/bot/change/changeBot';
import { useBotOrder } from '@/bot/live/botOrders';
import { useLiveBots } from '@/bot/live/useLiveBots';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { botNameOf } from '@/bot/views/botName';
import { useBusy, useFormKey } from '@/change/busy';
import { FormScope } from '@/component/form/FormScope';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';

// Sheets with a form that changes a running bot, such as its stops. `botSheet` and `futuresGridSheet` create the functions that open
// them. Around the form, they follow the latest record of the bot: if the bot ends meanwhile, a notice replaces the form, and if a
// change was rejected because another device has changed the bot, the form starts again with the new values.

export interface BotFormProps {
  /**
   * The latest record of the bot. Profits would change with each price, so they are missing. `order.opened` is the record with which
   * the form opened: changes are rejected if a value on which they depend has changed since.
   */
  order: ExchangeOrder;
  /** Closes the sheet. */
  onDone: () => void;
}

export interface FuturesGridFormProps extends BotFormProps {
  grid: FuturesGridOrder;
  /** The traded pair, and the displayed one. */
  symbol: ExchangeSymbol;
  displayedPair: ExchangeSymbol;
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

type Load<Props> = () => Promise<{ default: ComponentType<Props> }>;
/** Default for forms without further props. */
type NoExtraProps = Record<never, never>;

interface FormAndProps<Extra> {
  Form: ComponentType<BotFormProps & Extra>;
  props: SheetProps & Extra;
}

/** Passes the record with which the form opened as `order.opened`. */
const FormWithOpenedRecord = <Extra extends NoExtraProps>({ Form, props }: FormAndProps<Extra>) => {
  const [opened] = useState(props.order);
  const order = useMemo(() => ({ ...props.order, opened }), [props.order, opened]);
  return <Form {...props} order={order} />;
};

const RunningBotForm = <Extra extends NoExtraProps>({ Form, props }: FormAndProps<Extra>) => {
  const runningBot = useRunningBot(props);
  // Opens the form again after a change was rejected because another device has changed the bot.
  const formKey = useFormKey(botLockKey(props.order));
  // The form stays until the outcome of its own change is known.
  const isBusy = useBusy(botLockKey(props.order));
  // Another device or a stop is closing the bot. Sheets that only explain a figure can also open during that time.
  const hasBegunClosing =
    runningBot !== undefined && isClosing(runningBot) && !isClosing(props.order) && !isBusy;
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
  <Extra extends NoExtraProps = NoExtraProps>(load: Load<BotFormProps & Extra>) =>
  (order: ExchangeOrder, ...[extra]: NoExtraProps extends Extra ? [] : [extra: Extra]) => {
    const loadSheet = async () => {
      const { default: Form } = await load();
      return { default: (props: SheetProps & Extra) => <RunningBotForm Form={Form} props={props} /> };
    };
    const props = { ...extra, order } as Pick<SheetProps, 'order'> & Extra;
    openLazySheet(loadSheet, props);
  };

/**
 * Replaces the form if the grid has reached its take-profit or stop-loss, and only waits for the limit price at which it closes:
 * most changes have no effect then.
 */
const PendingStopNotice = ({ order, onDone }: Pick<BotFormProps, 'order' | 'onDone'>) => {
  const st = useStr();
  return (
    <SheetFrame title={botNameOf(order)} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {tipsOf(order)[0]?.text}
    </SheetFrame>
  );
};

interface GridFormAndProps<Extra> {
  Form: ComponentType<FuturesGridFormProps & Extra>;
  grid: FuturesGridOrder;
  props: BotFormProps & Extra;
  worksWithPendingStop: boolean;
}

const FormWithPairs = <Extra extends NoExtraProps>({
  Form,
  grid,
  props,
  worksWithPendingStop,
}: GridFormAndProps<Extra>) => {
  const symbol = useSymbolWithDefault(props.order.symbol);
  const displayedPair = useSymbolForFuturesMode(symbol, grid.mode);
  // The form stays until the outcome of its own change is known.
  const isBusy = useBusy(botLockKey(props.order));
  if (grid.tpsl_close_pending && !worksWithPendingStop && !isBusy) return <PendingStopNotice {...props} />;
  return <Form {...props} {...{ grid, symbol, displayedPair }} />;
};

/**
 * Like `botSheet`, but for futures grids: adds the props that all of their forms require. `worksWithPendingStop`: the form can also
 * be used while a reached stop waits for its limit price.
 */
export const futuresGridSheet = <Extra extends NoExtraProps = NoExtraProps>(
  load: Load<FuturesGridFormProps & Extra>,
  { worksWithPendingStop = false } = {},
) =>
  botSheet<Extra>(async () => {
    const { default: Form } = await load();
    return {
      default: (props: BotFormProps & Extra) => {
        const grid = props.order.exchangeGridV4FuturesOrder;
        return grid && <FormWithPairs {...{ Form, grid, props, worksWithPendingStop }} />;
      },
    };
  });
