import { View } from 'react-native';
import { useIsLogin } from '@/account/state/accountHooks';
import { usePageActive } from '@/base/activity/usePageActive';
import { useLocale } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FigureGrid } from '@/component/row/FigureGrid';
import type { DualAutoBotOrder } from '@/earn/dual/bot/autoTerms';
import { unrealizedProfitOfBot } from '@/earn/dual/bot/detailFigures';
import { useDualIndexPrice } from '@/earn/dual/products/indexPrices';
import { ArbitrageReport as RoundList } from './ArbitrageReport';
import { BotFigure } from './BotFigure';
import { CurrentRound } from './CurrentRound';

/**
 * Shown on the public page of a published bot that repeats dual investments. Each investment with its payout is a round: this shows
 * the current one, the unrealized profit and the latest rounds.
 */
export default function RealTimeDetails({ bot }: { bot: DualAutoBotOrder }) {
  // The titles of the figures below aren't updated by themselves when the language changes.
  useLocale();
  const style = useStyle(styles);
  const isActive = usePageActive();
  const isSignedIn = useIsLogin();
  const { base, quote = bot.currency } = bot;
  const price = useDualIndexPrice(base, quote, isActive)?.index;
  const unrealizedProfit = unrealizedProfitOfBot(bot, price);
  return (
    <View style={style.details}>
      <CurrentRound bot={bot} price={price} />
      {unrealizedProfit.length > 0 && (
        <FigureGrid
          figures={unrealizedProfit.map((figure, i) => ({
            title: figure.title,
            // Each row has three figures. The last one is aligned to the right.
            value: <BotFigure figure={figure} isLast={i % 3 === 2} />,
          }))}
        />
      )}
      {/* The server doesn't return rounds to guests. */}
      {isSignedIn && <RoundList bot={bot} initialCount={3} />}
    </View>
  );
}

const styles = createStyles(() => ({ details: { gap: 16 } }));
