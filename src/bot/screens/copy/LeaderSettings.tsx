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
   * Set in forms for copies: lists how the copy's investment is split among its coins, and hides the leader's own amounts and
   * trigger price.
   */
  isCopying?: boolean;
  /** Amount that the user has typed on this page. The form for other settings starts with it. */
  amount?: string;
  /** Hides the link to the form: the page has another one, or the bot can't be copied. */
  isOnlyRead?: boolean;
  /**
   * Users of this page start the bot by the form for new bots, not as a copy. Hides the settings that this form doesn't take over:
   * the opening limit of a spot grid, and the stops of a hedge.
   */
  isStartedInForm?: boolean;
  style?: StyleProp<ViewStyle>;
}

/**
 * Settings of a bot that its owner, the leader, has published, so that other users can copy it. The link below opens the form for
 * new bots with these settings, for users who want to change them first.
 */
export const LeaderSettings = ({
  bot,
  copyType,
  isCopying = false,
  amount,
  isOnlyRead,
  isStartedInForm,
  style,
}: Props) => {
  const { type, order, ratios } = bot;
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  const hasRangeChart = rangeOf(order) !== undefined;
  // Copies start at once, even if the leader's bot waits for its trigger price. Forms don't take over a price that was reached.
  const hasTrigger = !isCopying && isAwaitingTrigger(order);
  const isListed = ({ about }: ParameterRow) => {
    switch (about) {
      case 'range':
        return !hasRangeChart;
      // The leader's amount per purchase. In the copy form, the user types another one.
      case 'each':
        return !isCopying;
      case 'openingLimit':
      case 'stop':
        return !isStartedInForm;
      case 'trigger':
        return hasTrigger;
      default:
        return true;
    }
  };
  // "trader": the copy follows all bots of a lead trader, "signals": it follows signals. Others copy the settings of one bot.
  const copySource = listingOf(type)?.copySource;
  // Lead traders have no settings of their own, and hidden settings may be incomplete.
  const hasSettings = copySource !== 'trader' && hasVisibleSettings(order);
  const parameters = hasSettings ? publicSettingsOf(order, symbol).filter(isListed) : [];
  // The copy form has fields for the settings of a signal copy, such as its leverage, so only the signals themselves are listed.
  const hasFieldsForSettings = isCopying && copySource === 'signals';
  const displayedParameters = hasFieldsForSettings
    ? parameters.filter(({ about }) => about === 'signal')
    : parameters;
  const shares = (isCopying ? ratios : []).map(({ base, ratio }) => ({
    title: coinName(base),
    value: num(ratio, { style: 'percent', precision: 2 }),
  }));
  const openForm = ownSettingsOpener(bot, { copyType, amount });
  // The form for new bots doesn't suit copies of signals: it would drop all coins but one.
  const canUseForm = openForm !== undefined && copySource !== 'signals';
  const hasFormLink = !isOnlyRead && canUseForm && parameters.length > 0;
  const rows = [...displayedParameters, ...shares];
  if (!rows.length && !hasFormLink) return null;
  return (
    <View style={style}>
      <CopyBotSectionHeader title={st('word_settings')} />
      <ParamsList data={rows} />
      {hasFormLink && <LinkRow text={st('copy_own_settings')} onPress={openForm} />}
    </View>
  );
};
