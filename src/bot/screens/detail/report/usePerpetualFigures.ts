/*
 * Turns index data of the first symbol that a bot trades into figures for its page. The data is
 * only requested as active while the bot runs, the symbol is a perpetual and the page is visible.
 * Other bots get an empty list.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { Figure } from '@/bot/card/BotPresentation';
import { priceFigure, textFigure } from '@/bot/card/figureTexts';
import { OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import { useFuturesIndex } from '@/market/quotation/useFuturesIndex';
import { displayedFundingRate } from '@/market/views/orderBook/useFundingRate';

/** Next funding rate of the perpetual that a bot trades. Copied signals (`exchangeSCOrder`) also show its index price. */
export const usePerpetualFigures = (bot: ExchangeOrder, isVisible: boolean): Figure[] => {
  const st = useStr();
  const num = useNum();
  const [pair] = OrderUtils.getOrderSymbols(bot);
  const isPerpetual = bot.isRunning && pair?.base.endsWith('.PERP') === true;
  // The hook below needs a pair even if the bot has no symbols. It is inactive in this case.
  const { base, quote } = pair ?? bot;
  const index = useFuturesIndex({ base, quote, isActive: isVisible && isPerpetual });
  // Must stay below the hooks, because React needs the same ones in each render.
  if (!isPerpetual) return [];
  const rate = index && displayedFundingRate({ options: { futuresMode: futuresModeOf(base, quote) } }, index);
  // Compares with undefined because a rate of 0 is valid and must be shown.
  const rateText =
    rate === undefined || Number.isNaN(rate)
      ? undefined
      : num(rate, { style: 'percent', precision: 4, pad: true, sign: 'always' });
  return [
    ...(bot.exchangeSCOrder
      ? // A price of 0 reads "--".
        [priceFigure(st('bot_detail_index_price'), index?.index_price ?? 0, { base, quote })]
      : []),
    textFigure(st('bot_detail_next_funding'), rateText),
  ];
};
