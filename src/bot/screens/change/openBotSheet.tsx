import type { ComponentType } from 'react';
import { useStr } from '@/base/texts/translate';
import { botLockKey } from '@/bot/change/changeBot';
import { useBotOrder, useLiveBots } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { useFormKey } from '@/change/busy';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';

export interface BotFormProps {
  /**
   * The current record, without profits, as those change with each price. Forms that edit a bot keep the record with which they
   * opened, and pass that one to the change: `const [initialOrder] = useState(order)`.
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

/** Returns the latest version of the bot, or undefined if it has ended since the sheet opened. */
const useRunningBot = ({ order }: BotFormProps): ExchangeOrder | undefined => {
  // Keeps the bot up to date while the sheet is visible.
  useLiveBots();
  const latest = useBotOrder(order.id) ?? order;
  return latest.isRunning ? latest : undefined;
};

const EndedBotNotice = ({ onDone }: Pick<BotFormProps, 'onDone'>) => {
  const st = useStr();
  return (
    <SheetFrame title={st('running_ended_title')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {st('running_ended_text')}
    </SheetFrame>
  );
};

type Load<Props> = () => Promise<{ default: ComponentType<Props> }>;
/** Default for forms without further props. */
type NoExtraProps = Record<never, never>;

const RunningBotForm = <Props extends BotFormProps>({
  Form,
  props,
}: {
  Form: ComponentType<Props>;
  props: Props;
}) => {
  const runningBot = useRunningBot(props);
  // Opens the form again if another device has changed the bot.
  const formKey = useFormKey(botLockKey(props.order));
  return runningBot ? (
    <Form key={formKey} {...props} order={runningBot} />
  ) : (
    <EndedBotNotice onDone={props.onDone} />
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
      return { default: (props: BotFormProps & Extra) => <RunningBotForm Form={Form} props={props} /> };
    };
    const props = { ...extra, order } as Pick<BotFormProps, 'order'> & Extra;
    openLazySheet(loadSheet, props);
  };

interface WithGrid<Extra> {
  Form: ComponentType<FuturesGridFormProps & Extra>;
  grid: FuturesGridOrder;
  props: BotFormProps & Extra;
}

const FormWithPairs = <Extra extends NoExtraProps>({ Form, grid, props }: WithGrid<Extra>) => {
  const symbol = useSymbolWithDefault(props.order.symbol);
  const displayedSymbol = useSymbolForFuturesMode(symbol, grid.mode);
  return <Form {...props} {...{ grid, symbol, displayedPair: displayedSymbol }} />;
};

/** Like `botSheet`, but for futures grids: adds the props that all of their forms require. */
export const futuresGridSheet = <Extra extends NoExtraProps = NoExtraProps>(
  load: Load<FuturesGridFormProps & Extra>,
) =>
  botSheet<Extra>(async () => {
    const { default: Form } = await load();
    return {
      default: (props: BotFormProps & Extra) => {
        const grid = props.order.exchangeGridV4FuturesOrder;
        return grid && <FormWithPairs {...{ Form, grid, props }} />;
      },
    };
  });
