/*
 * Draws a star that works as a checkbox for the watchlist. It keeps no state itself: `useWatch`
 * supplies both the current value and the function that toggles it. A press is reported first, and
 * then either toggles the bot or leads a guest to the sign-in page.
 */
import Star from 'lucide-react-native/icons/star';
import { accountInfo } from '@/account/state/accountInfo';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { RecentBot } from '@/bot/published/rankings/recentRanking';
import { useWatch } from '@/bot/published/rankings/watchlist';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { pairText } from '@/market/pair/coinName';
import { report } from '@/network/report/analytics';

/** Adds a bot to the user's watchlist or removes it. */
export const WatchStar = ({ bot, isHomePage }: { bot: RecentBot; isHomePage: boolean }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { colorWarning, secondary } = useTheme();
  const { isWatched, toggle } = useWatch(bot);
  /** Where the star is, for analytics. */
  const placeOf = () => {
    // Has to come first: the home page also lists watched bots, which would otherwise be reported
    // as 'watch_list'.
    if (isHomePage) return 'homepage';
    // Bots that were watched when the list was loaded are on the watchlist. Taps only change the `isWatched` of `useWatch`.
    return bot.isWatched ? 'watch_list' : 'PNL_list';
  };
  const press = () => {
    // `value1` describes the action by the state before the tap, so a watched bot gives
    // 'cancel_watchlist'. Taps by guests are reported too, although they toggle nothing.
    report('homepage_BotPNL_add_to_watchlist_click', {
      value: placeOf(),
      value1: isWatched ? 'cancel_watchlist' : 'add_watchlist',
      value2: bot.period === 'ROTA_RANK_24H' ? '24H' : '7D',
      value3: bot.type,
      ...(bot.isFutures && { value4: bot.leverage }),
      value5: `${bot.base}/${bot.quote}`,
    });
    // Read at the moment of the tap, so the star doesn't have to render again when the account
    // changes.
    if (accountInfo.read().userId) toggle();
    else GotoSignInOrSignUpPage();
  };
  return (
    <TouchableOpacity
      role="checkbox"
      aria-checked={isWatched}
      aria-label={st('rank_watch', { pair: pairText(bot) })}
      onPress={press}
      style={style.star}
    >
      <Star size={20} color={isWatched ? colorWarning : secondary} fill={isWatched ? colorWarning : 'none'} />
    </TouchableOpacity>
  );
};

/**
 * The touch area is larger than the icon of 20, which is aligned to the end of the row.
 */
const styles = createStyles(() => ({
  star: { width: 44, height: 44, alignItems: 'flex-end', justifyContent: 'center' },
}));
