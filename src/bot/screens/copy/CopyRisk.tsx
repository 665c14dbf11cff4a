import { useStr } from '@/base/texts/translate';
import { copyTradeInfo } from '@/bot/copy/copyTradeInfo';
import { estimatedSplit } from '@/bot/futuresGrid/estimatedSplit';
import { isPositive } from '@/bot/isPositive';
import type { PublishedBot } from '@/bot/published/publishedBot';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { useLiquidationRows } from '@/bot/screens/components/useLiquidationRows';
import { useApproximatePrice } from '@/bot/screens/create/components/useApproximatePrice';
import { EstimatedUse } from '@/bot/screens/create/futuresGrid/EstimatedUse';
import { MissingDataNotice } from '@/component/form/MissingDataNotice';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { useQuery } from '@/network/query/useQuery';

interface Props {
  bot: PublishedBot;
  grid: FuturesGridOrder;
  amount: string;
}

/**
 * What a user risks by copying a leader's futures grid: how much of the investment it would trade with, and the price at which it
 * would be liquidated. Both are estimated by the server.
 */
export const CopyRisk = ({ bot, grid, amount }: Props) => {
  const st = useStr();
  const symbol = useSymbolWithDefault(bot.order.symbol);
  const displayedPair = useSymbolForFuturesMode(symbol, grid.mode);
  const price = useApproximatePrice(bot.order);
  const { data, isLoading, isError, refetch } = useQuery({
    ...copyTradeInfo(bot, { amount, price }),
    enabled: isPositive(amount),
  });
  // The rows are made for running grids. Their title "Liquidation price now" is replaced below.
  const rows = useLiquidationRows({
    grid,
    displayedPair,
    // Empty without an estimate: for `undefined`, the rows would show the liquidation price of the leader's own grid.
    info: {
      estimate_liquidation_price_up: data?.estimate_liquidation_price_up ?? '',
      estimate_liquidation_price_down: data?.estimate_liquidation_price_down ?? '',
    },
  });
  return (
    <>
      <EstimatedUse split={data && estimatedSplit(data)} {...{ isLoading, symbol }} />
      <ParamsList
        data={rows.map((row) => ({ ...row, value: data && row.value, title: st('bot_card_liquidation') }))}
      />
      {isError && (
        <MissingDataNotice text={st('futures_grid_liquidation_unknown')} onRetry={() => void refetch()} />
      )}
    </>
  );
};
