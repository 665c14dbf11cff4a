import type { PlainMessageId } from '@/base/texts/translate';
import { isCoveredByCoins } from '@/bot/futuresGrid/orderMode';
import { botTypeName } from '@/bot/kinds/kinds';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isFollow } from '@/bot/read/follows';
import { CateType } from '@/bot/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { USStocksTokenUtils } from '@/market/tags/tagPredicates';

const specialGrids: Partial<Record<string, PlainMessageId>> = {
  LOAN_GRID: 'word_loan_grid',
  LEVERAGE_GRID: 'word_leverage_grid',
  FUTURES_MOON: 'bot_create_futures_moon',
};

/** Name of the bot's type, as in the catalogue where the user created it. */
export const catalogueNameOf = (bot: ExchangeOrder): PlainMessageId => {
  const { orderType, exchangeGridV4FuturesOrder: grid } = bot;
  // Leading bots and their copies have the same type.
  if (bot.exchangeCopyBotOrder && !isFollow(bot)) return 'bot_kind_lead';
  if (bot.exchangeGridV5Order?.cate_type === CateType.MEME_GRID) {
    const symbol = SymbolDataProvider.getSymbol(bot.base, bot.quote);
    // This category also includes stock tokens. Without the symbol of a delisted coin, the general name is used.
    const isMeme = symbol && !USStocksTokenUtils.isUSStocksTokenSpot(symbol);
    return isMeme ? 'meme.grid.order.title.suffix' : 'bot.on.chain.grid.order.title.suffix';
  }
  if (!grid) return botTypeName(orderType);
  if (isCoveredByCoins(grid)) return 'bot_create_futures_hedged';
  return specialGrids[grid.cate_type ?? ''] ?? botTypeName(orderType);
};
