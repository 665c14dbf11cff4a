import { DataReportTool } from '@/base/report/DataReportTool';
import { $st } from '@/base/texts/translate';
import { profitFigure } from '@/bot/card/figureTexts';
import { botWithProfit } from '@/bot/live/botsWithProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gotoOrderShareProImp } from '@/bot/screens/share/gotoOrderShareProImp';
import { CateType } from '@/bot/terms';
import { presentInDialog } from '@/component/alert/presenters';
import { showDialog } from '@/component/alert/showQuestion';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { DATA_REPORT_CHANNEL } from '@/network/report/channels';
import { ReleaseProfitEffects } from './ReleaseProfitEffects';

const loanCategories: ReadonlySet<string | undefined> = new Set([CateType.LOAN_GRID, CateType.LEVERAGE_GRID]);

/**
 * Users are invited to share most bots after such a success, but not coin-margined grids, nor those with a loan. These can still be
 * shared from the bot's menu.
 */
const hasShareButton = ({ exchangeGridV4FuturesOrder: grid }: ExchangeOrder): boolean =>
  grid?.mode !== GridFuturesMode.coin_m && !loanCategories.has(grid?.cate_type);

/** Grid profit of a futures grid. Undefined for others, and while it is unknown. */
const gridProfitText = ({ id, quote }: ExchangeOrder): string | undefined => {
  const { gridProfit = Number.NaN } = botWithProfit(id).read()?.exchangeGridV4FuturesOrder ?? {};
  if (Number.isNaN(gridProfit)) return undefined;
  const { title, value, unit } = profitFigure($st('bot_card_grid_profit'), gridProfit, quote);
  return `${title} ${value} ${unit}`;
};

/** Confirms in a dialog that the user has withdrawn a bot's profit. `profit` is formatted, with its coin. */
export const showWithdrawnProfit = (bot: ExchangeOrder, profit: string) => {
  showDialog(presentInDialog, ({ close }) => {
    const share = () => {
      close();
      const event = `fw_sig_share_${bot.orderType}`;
      DataReportTool.reportEvent(event, [DATA_REPORT_CHANNEL.enumFirebase], { from: 'order' });
      gotoOrderShareProImp(bot);
    };
    return (
      <ReleaseProfitEffects
        profit={profit}
        coin={bot.quote}
        // Despite its name, this is the profit of the grid's trades, not a saved fee.
        feeGain={gridProfitText(bot)}
        onPress={hasShareButton(bot) ? share : undefined}
        onClose={close}
      />
    );
  });
};
