import { useStr } from '@/base/texts/translate';
import { copyRisk } from '@/bot/copy/copyTerms';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { isPositive } from '@/bot/isPositive';
import { ParamsList } from '@/component/list/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useSymbolForFuturesMode } from '@/market/coinMargined/useSymbolForFuturesMode';
import { useQuery } from '@/network/query/useQuery';
import type { FuturesGridOrder } from '@/trade_api/orders/kinds/futuresGrids';
import { useLiquidationRows } from '../pieces/useLiquidationRows';

interface Props {
  bot: PublishedBot;
  grid: FuturesGridOrder;
  amount: string;
}

const unknown = { estimate_liquidation_price_up: '', estimate_liquidation_price_down: '' };

/** At which price the money for a copy would be lost. */
export const CopyRisk = ({ bot, grid, amount }: Props) => {
  const st = useStr();
  const shown = useSymbolForFuturesMode(useSymbolWithDefault(bot.order.symbol), grid.mode);
  const { data } = useQuery({ ...copyRisk(bot, amount), enabled: isPositive(amount) });
  const rows = useLiquidationRows({ grid, shown, info: { check_result: true, ...unknown, ...data } });
  return (
    <ParamsList
      data={rows.map((row) => ({ ...row, value: data && row.value, title: st('bot_card_liquidation') }))}
    />
  );
};
