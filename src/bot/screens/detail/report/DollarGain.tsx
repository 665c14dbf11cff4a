/*
 * Shows the gain of a bot converted to USDT as a single row, based on the latest price of the
 * bot's quote coin.
 */
import { useStr } from '@/base/texts/translate';
import { coinName, gain } from '@/bot/card/figureTexts';
import type { TabProps } from '@/bot/detail/BotDetail';
import { gainInDollars } from '@/bot/detail/inDollars';
import { useTicker } from '@/market/ticker/useTicker';
import { Figures } from '../../pieces/Figures';

/** What a grid that earns another coin has brought in dollars. */
export const DollarGain = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const coin = 'USDT';
  // For a bot that earns BTC, this is the price of BTC in USDT. The ticker is inactive for hidden
  // tabs and ended bots, so the calculation below must cope with a missing price.
  const ticker = useTicker({ base: bot.quote, quote: coin, isActive: isVisible && bot.isRunning });
  const { profit, percent } = gainInDollars(bot, ticker?.latest) ?? {};
  const title = st('bot_detail_in_dollars', { coin });
  // Runs even without a profit, but its value is dropped below in that case. A missing share is
  // filtered out there, so that no separator is left at the end.
  const { value, unit = '', percent: share, tone } = gain(title, profit, coin, percent);
  return (
    <Figures
      rows={[
        {
          title,
          explanation: st('bot_detail_in_dollars_text', { quote: coinName(bot.quote) }),
          value: profit === undefined ? undefined : [`${value} ${unit}`, share].filter(Boolean).join(' · '),
          tone: tone === 'plain' ? undefined : tone,
        },
      ]}
    />
  );
};
