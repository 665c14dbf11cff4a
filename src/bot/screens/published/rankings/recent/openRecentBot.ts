import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { loadTexts } from '@/base/texts/loadTexts';
import { $st } from '@/base/texts/translate';
import type { RecentBot } from '@/bot/published/rankings/recentRanking';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import { changeExchangeSymbolInfo } from '@/market/selection/changeExchangeSymbolInfo';
import { report } from '@/network/report/analytics';

interface RowSelection {
  bot: RecentBot;
  /** Position in the list, from 0. */
  index: number;
  /** Only for analytics. */
  isHomePage: boolean;
}

/** Name of the list for analytics. */
const listNameOf = ({ bot, isHomePage }: RowSelection) => {
  if (isHomePage) return bot.isWatched ? 'homepage_watchlist' : 'homepage_pnl';
  return bot.isWatched ? 'watch_list' : 'PNL_list';
};

/** Opens a bot of the ranking, so that the user can start the same one. Requires signing in. */
export const openRecentBot = async (selection: RowSelection) => {
  const { bot, index, isHomePage } = selection;
  if (bot.isClosed) {
    toast($st('home_profit_bot_close_tips'));
    return;
  }
  if (!accountInfo.read().userId) {
    GotoSignInOrSignUpPage();
    return;
  }
  report('homepage_BotPNL_one_bot_click', {
    value: String(index + 1),
    value1: listNameOf(selection),
    value2: `${bot.base}/${bot.quote}`,
  });
  ProgressHud.show();
  try {
    // Imported on demand: the home page should not load the forms of all kinds.
    const [{ openWithSameSettings }] = await Promise.all([
      import('@/bot/screens/published/rankings/openRankedBot'),
      loadTexts('bot'),
    ]);
    changeExchangeSymbolInfo(bot);
    // Opens the form for grids, and the public page for other bots.
    openWithSameSettings(bot, isHomePage ? 'home' : 'ranking');
  } catch (error) {
    showErrorToast(error);
  } finally {
    ProgressHud.dismiss();
  }
};
