import type { ComponentType } from 'react';
import { useStr } from '@/base/texts/translate';
import { pendingStopTip } from '@/bot/card/presentations/futuresGridTips';
import { botLockKey } from '@/bot/change/changeBot';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { botNameOf } from '@/bot/views/botName';
import { useBusy } from '@/change/busy';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { type BotFormProps, botSheet, type LoadForm, type NoExtraProps } from './openBotSheet';

export interface FuturesGridFormProps extends BotFormProps {
  grid: FuturesGridOrder;
  /** The traded pair, and the displayed one. */
  symbol: ExchangeSymbol;
  displayedPair: ExchangeSymbol;
}

/**
 * Replaces the form if the grid has reached its take-profit or stop-loss, and only waits for the limit price at which it closes:
 * most changes have no effect then.
 */
const PendingStopNotice = ({ order, grid, onDone }: BotFormProps & { grid: FuturesGridOrder }) => {
  const st = useStr();
  return (
    <SheetFrame title={botNameOf(order)} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {pendingStopTip(order, grid).text}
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
  // A change by this form is in progress: the form stays until the outcome is known.
  const isBusy = useBusy(botLockKey(props.order));
  if (grid.tpsl_close_pending && !worksWithPendingStop && !isBusy)
    return <PendingStopNotice {...props} grid={grid} />;
  return <Form {...props} {...{ grid, symbol, displayedPair }} />;
};

/**
 * Creates a function that opens a sheet to change a running futures grid. Like `botSheet`, which it extends with the props that all
 * of these forms require. `worksWithPendingStop`: the form can also be used while a reached stop waits for its limit price.
 */
export const futuresGridSheet = <Extra extends NoExtraProps = NoExtraProps>(
  load: LoadForm<FuturesGridFormProps & Extra>,
  { worksWithPendingStop = false } = {},
) =>
  botSheet<Extra>(async () => {
    const { default: Form } = await load();
    const FuturesGridForm = (props: BotFormProps & Extra) => {
      const grid = props.order.exchangeGridV4FuturesOrder;
      return grid && <FormWithPairs {...{ Form, grid, props, worksWithPendingStop }} />;
    };
    // `botSheet` expects the result of an `import()`, whose default export is the form.
    return { default: FuturesGridForm };
  });
