import { type StyleProp, View, type ViewStyle } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { isAwaitingTrigger } from '@/bot/card/botState';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { listingOf } from '@/bot/list/listings';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { rangeOf } from '@/bot/screens/card/rangeOf';
import { publicSettingsOf } from '@/bot/screens/detail/publicSettingsOf';
import { CopyBotSectionHeader } from '@/bot/screens/published/sections/CopyBotSectionHeader';
import { hasVisibleSettings } from '@/bot/share/sharedBot';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { coinName } from '@/market/pair/coinName';
import { ownSettingsOpener } from './ownSettings';

interface Props {
  bot: PublishedBot;
  /**
   * Sent to the server if the user starts a bot by the link. With "copy_trade", the leader gets a share of its profit. With
   * "ratio_rank", only the settings are copied.
   */
  copyType?: string;
  /**
   * How users start a bot like this one from the page, which decides what is listed:
   * - `copy`: they copy it, in a form of its own. Lists how the investment is split among the coins, and hides the leader's own
   *   amounts and trigger price.
   * - `newBot`: they create a new bot with the same settings. Hides those that a new bot doesn't take over: the opening limit of a
   *   spot grid, and the stops of a hedge.
   *
   * Without it, none of these settings are hidden.
   */
  startsAs?: 'copy' | 'newBot';
  /** Amount that the user has typed on this page. The form for other settings starts with it. */
  amount?: string;
  /** Hides the link to the form for other settings: the page has another one, or the bot can't be copied. */
  hidesFormLink?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * Settings of a bot that its owner, the leader, has published, so that other users can copy it. The link below opens the form for
 * new bots with these settings, for users who want to change them first.
 */
export const LeaderSettings = ({ bot, copyType, startsAs, amount, hidesFormLink = false, style }: Props) => {
  const { type, order, ratios } = bot;
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  const isCopying = startsAs === 'copy';
  // "trader": the copy follows all bots of a lead trader, "signals": it follows signals. Others copy the settings of one bot.
  const copySource = listingOf(type)?.copySource;
  const hasSignals = copySource === 'signals';
  const isListed = ({ about }: ParameterRow) => {
    // The copy form has fields for the other settings of a signal copy, such as its leverage.
    if (isCopying && hasSignals) return about === 'signal';
    switch (about) {
      // If the bot has a price range, a chart on the page shows it.
      case 'range':
        return rangeOf(order) === undefined;
      // The leader's amount per purchase. In the copy form, the user types another one.
      case 'each':
        return !isCopying;
      case 'openingLimit':
      case 'stop':
        return startsAs !== 'newBot';
      // Once the price was reached, it has no meaning anymore. Copies start at once, without waiting for it.
      case 'trigger':
        return isAwaitingTrigger(order) && !isCopying;
      default:
        return true;
    }
  };
  // Lead traders have no settings of their own, and hidden settings may be incomplete.
  const hasSettings = copySource !== 'trader' && hasVisibleSettings(order);
  const parameters = hasSettings ? publicSettingsOf(order, symbol).filter(isListed) : [];
  const shares = (isCopying ? ratios : []).map(({ base, ratio }) => ({
    title: coinName(base),
    value: num(ratio, { style: 'percent', precision: 2 }),
  }));
  const rows = [...parameters, ...shares];
  if (!rows.length) return null;
  // The form for new bots doesn't suit copies of signals: it would drop all coins but one.
  const openForm = hasSignals ? undefined : ownSettingsOpener(bot, { copyType, amount });
  const hasFormLink = !hidesFormLink && openForm !== undefined && parameters.length > 0;
  return (
    <View style={style}>
      <CopyBotSectionHeader title={st('word_settings')} />
      <ParamsList data={rows} />
      {hasFormLink && <LinkRow text={st('copy_own_settings')} onPress={openForm} />}
    </View>
  );
};
