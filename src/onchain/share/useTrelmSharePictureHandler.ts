import { accountInfo } from '@/account/state/accountInfo';
import { type Translate, useStr } from '@/base/texts/translate';
import { second } from '@/network/clock/spans';
import { DateUtils } from '@/network/date/DateUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { isKnownNumber, useWalletFormatters } from '@/onchain/amounts';
import { ETH_ADDRESS, type WalletToken } from '@/onchain/records/tokens';
import type { ShareContent, Trader } from '@/onchain/records/traders';
import { WalletReportUtils } from '@/onchain/reports';
import { WalletAccountService } from '@/onchain/requests';
import { isSafePicture } from '@/onchain/token/safePicture';
import { useTagTexts } from '@/onchain/trader/useTagTexts';
import { openPoster } from '@/share/openPoster';
import type { PosterData, PosterTone } from '@/share/poster';
import { returnFigure } from '@/share/returnFigure';
import { type MarkKind, priceCurveWithTrades } from './priceCurveWithTrades';
import { publicNameOf } from './publicNameOf';
import { type ShareDetailFromScene, shareMessage, walletLink } from './shareWallet';
import { useProfitText } from './useProfitText';

interface Shared {
  /** Wallet whose trades are shared. */
  wallet_address: string;
  token: Pick<WalletToken, 'token_address' | 'symbol' | 'logo'>;
  /** The user's own trades: amounts are hidden unless the user shows them. */
  isOwn?: boolean;
}

/** Earlier versions of the app can't open the link. */
const minVersion = '20303012';
/** How marks look on the poster's price curve. `both`: the wallet has bought and sold at this point. */
const markStyles: Record<MarkKind, { tone: PosterTone; letter: string }> = {
  buy: { tone: 'rise', letter: 'B' },
  sell: { tone: 'fall', letter: 'S' },
  both: { tone: 'plain', letter: '±' },
  highest: { tone: 'plain', letter: '↑' },
  lowest: { tone: 'plain', letter: '↓' },
};

interface SeparateProfit {
  label: string;
  usd: string;
}

const isProfitOrLoss = (usd: string) => isKnownNumber(usd) && Number(usd) !== 0;

/**
 * The realized profit and that of the tokens that the wallet still holds, which the user can show separately. Empty if there is
 * nothing to separate.
 */
const separateProfitsOf = (
  { realized_profit, unrealized_profit, profit_percent }: ShareContent,
  totalProfit: SafeDecimal,
  st: Translate,
): SeparateProfit[] => {
  // If one of them is 0, the other is the total, which is always shown.
  if (!isProfitOrLoss(realized_profit) || !isProfitOrLoss(unrealized_profit)) return [];
  // `separateReturnsOf` needs both totals, and divides by the profit.
  if (!isKnownNumber(profit_percent) || totalProfit.isZero()) return [];
  return [
    { label: st('onchain_token_realized'), usd: realized_profit },
    { label: st('onchain_token_unrealized'), usd: unrealized_profit },
  ];
};

/**
 * The server only sends the return of the total profit, so each separate profit gets its share: if 30 of 40 dollars are realized
 * and the total return is 20 %, the realized return is 15 %.
 */
const separateReturnsOf = (profits: SeparateProfit[], totalProfit: SafeDecimal, totalPercent: string) => {
  // The two decimals of `totalPercent` are too few to divide such a small return.
  if (Math.abs(Number(totalPercent)) < 1) return [];
  return profits.map(({ label, usd }) =>
    returnFigure(label, new SafeDecimal(usd).div(totalProfit).times(totalPercent).div(100)),
  );
};

/** Returns a function that opens a poster about a wallet's profit with a token. "Trelm" is the on-chain wallet. */
export const useTrelmSharePictureHandler = (scene: ShareDetailFromScene) => {
  const st = useStr();
  const tagTexts = useTagTexts();
  const { dollars, price } = useWalletFormatters();
  const profitText = useProfitText();

  const posterOf = (shared: Shared, trader: Trader, content: ShareContent): PosterData => {
    // `maker` and `t` are also the names of the link's parameters.
    const { wallet_address: maker, token, isOwn = false } = shared;
    const { symbol, token_address: t, logo } = token;
    const name = publicNameOf(maker, trader);
    const { category, profit: profitMultiple } = tagTexts(trader);
    const followers = trader.followers_count > 0 && st('feed_followers', { count: trader.followers_count });
    const { realized_profit, unrealized_profit, profit_percent, holding_seconds: holdingSeconds } = content;
    const { day, hour } = DateUtils.getTimeLasting(holdingSeconds * second);
    const { prices, marks } = priceCurveWithTrades(content);
    // `prices` is reduced for the chart, and can lack the highest and the lowest one.
    const allPrices = content.candles.map(({ close }) => Number(close)).filter((close) => close > 0);
    // `NaN` if one of the two is unknown: the realized profit alone could hide a larger loss of the tokens that are still held.
    const totalProfit = new SafeDecimal(realized_profit).plus(unrealized_profit);
    const separateProfits = separateProfitsOf(content, totalProfit, st);
    const profitSentence = profitText(totalProfit.toFixed(), profit_percent);
    const title = profitSentence
      ? st('trade_wallet_degen_detail_share_link_title', { name, symbol, profit: profitSentence })
      : st('trade_wallet_degen_detail_share_link_title_no_profit', { name, symbol });
    const link = walletLink('WalletDegenDetailPage', { maker, t, minVersion });
    return {
      title: symbol,
      tags: [name, category, profitMultiple, followers].filter((tag) => typeof tag === 'string'),
      // Images of the app are used for ETH only, as other tokens can copy a symbol.
      ...(t === ETH_ADDRESS ? { coin: 'ETH' } : logo && isSafePicture(logo) && { avatar: logo }),
      main: returnFigure(
        st('onchain_poster_gain'),
        isKnownNumber(profit_percent) ? new SafeDecimal(profit_percent).div(100) : undefined,
      ),
      // Returns that the user can show instead of the total one.
      alternatives: separateReturnsOf(separateProfits, totalProfit, profit_percent),
      curve: prices,
      notes: marks.map(({ at, kind }) => ({ at, ...markStyles[kind] })),
      rows: [
        {
          title: st('word_profit'),
          value: dollars(totalProfit, { sign: 'always' }),
          isAmount: true,
        },
        ...(day + hour > 0
          ? [
              {
                title: st('onchain_poster_held'),
                value: st('onchain_poster_time', { days: day, hours: hour }),
              },
            ]
          : []),
        ...(allPrices.length
          ? [
              { title: st('onchain_poster_highest'), value: price(Math.max(...allPrices)) },
              { title: st('onchain_poster_lowest'), value: price(Math.min(...allPrices)) },
            ]
          : []),
      ],
      // Amounts that the user can add.
      choices: separateProfits.map(({ label, usd }) => ({
        title: label,
        value: dollars(usd, { sign: 'always' }),
        isAmount: true,
      })),
      link,
      scanText: st('onchain_poster_scan'),
      code: accountInfo.read().referralCode,
      text: shareMessage({ title, link }),
      // Initial settings, which the user can change. `showPnl` shows the rows with `isAmount`.
      setting: { showProfile: true, showPnl: !isOwn },
    };
  };

  return (shared: Shared) => {
    const { wallet_address, token } = shared;
    WalletReportUtils.reportShareLinkButton(scene);
    openPoster(async () => {
      const [trader, content] = await Promise.all([
        queries.fetch(WalletAccountService.getWalletUserInfo(wallet_address)),
        queries.fetch(WalletAccountService.getWalletShareContent(wallet_address, token.token_address)),
      ]);
      return posterOf(shared, trader, content);
    });
  };
};
