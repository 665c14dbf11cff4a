import { useStr } from '@/base/texts/translate';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { currentPriceRow } from '@/bot/screens/components/currentPriceRow';
import { Notes } from '@/bot/screens/components/Notes';
import { TradedPrices } from '@/bot/screens/components/TradedPrices';
import { TradeInputV2 } from '@/component/form/number/TradeInputV2';
import { ParamsList } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

interface Props {
  typed: string;
  onChange: (text: string) => void;
  problem?: string;
  /** Consequence of this price. */
  warning?: string;
  /** The price of the traded pair. For coin-margined pairs, it is the inverse of the displayed one: see `TradedPrices`. */
  tradedPrice?: string;
  order: ExchangeOrder;
  grid: FuturesGridOrder;
  displayedPair: ExchangeSymbol;
}

/** Input field for a trigger price, with the current price. */
export const TriggerPrice = ({
  typed,
  onChange,
  problem,
  warning,
  tradedPrice,
  order,
  grid,
  displayedPair,
}: Props) => {
  const st = useStr();
  return (
    <>
      <TradeInputV2
        label={st('word_trigger_price')}
        value={typed}
        onTextChanged={onChange}
        precision={displayedPair.precision}
        suffix={displayedPair.quoteDisplay}
        isError={problem !== undefined}
      />
      <TradedPrices mode={grid.mode} prices={[tradedPrice]} displayedPair={displayedPair} />
      <Notes notes={[problem, warning].map((text) => text !== undefined && { text, isWarning: true })} />
      <ParamsList data={[currentPriceRow(order, displayedPair, grid.mode)]} />
    </>
  );
};
