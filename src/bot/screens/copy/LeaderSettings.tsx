import { type StyleProp, View, type ViewStyle } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { coinName } from '@/bot/card/figureTexts';
import { beginAs } from '@/bot/create/seed';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { listingOf } from '@/bot/list/listings';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { rangeOf } from '@/bot/screens/card/rangeOf';
import { kindOfOrder } from '@/bot/screens/create/botKinds';
import { settingsOf } from '@/bot/screens/detail/settingsOf';
import { CopyBotSectionHeader } from '@/bot/screens/published/sections/CopyBotSectionHeader';
import { tellsSettings } from '@/bot/share/sharedBot';
import { LinkRow } from '@/component/row/LinkRow';
import { ParamsList } from '@/component/row/ParamsList';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';

interface Props {
  bot: PublishedBot;
  /** By which a bot of other settings is known. */
  copyType?: string;
  /** Stands below the user's own amount: tells over which coins that goes, and not how much its leader spends. */
  isCopying?: boolean;
  /** What is typed there by now. */
  amount?: string;
  /** Where something else on the page leads to the form. */
  isOnlyRead?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** How a published bot is set, as far as others may see that, and the way to begin with other settings. */
export const LeaderSettings = ({
  bot,
  copyType = 'copy_trade',
  isCopying = false,
  amount,
  isOnlyRead,
  style,
}: Props) => {
  const { id, type, order, ratios, coin } = bot;
  const st = useStr();
  const num = useNum();
  const symbol = useSymbolWithDefault(order.symbol);
  const isDrawn = rangeOf(order) !== undefined;
  // The picture tells the range.
  const isToldHere = ({ about }: ParameterRow) =>
    !(isDrawn && about === 'range') && !(isCopying && about === 'each');
  const copiedBy = listingOf(type)?.copiedBy;
  // A lead trader's bot has no settings but those of its strategies, and what is left of hidden ones is theirs, too.
  const isSilent = copiedBy === 'trader' || !tellsSettings(order);
  const parameters = isSilent ? [] : settingsOf(order, symbol).filter(isToldHere);
  // Whoever follows signals has set all else for the copy, above.
  const taken =
    isCopying && copiedBy === 'signals' ? parameters.filter(({ about }) => about === 'signal') : parameters;
  const shares = (isCopying ? ratios : []).map(({ base, ratio }) => ({
    title: coinName(base),
    value: num(ratio, { style: 'percent', precision: 2 }),
  }));
  const kind = kindOfOrder(order);
  const canDiffer = !isOnlyRead && parameters.length > 0 && kind !== undefined;
  const shown = [...taken, ...shares];
  if (!shown.length && !canDiffer) return null;
  const openForm = () =>
    navigate('CreateBotDetails', {
      botType: kind?.key,
      params: beginAs({ order, copyType, copyFrom: id, invest: amount ? { amount, coin } : undefined }),
    });
  return (
    <View style={style}>
      <CopyBotSectionHeader title={st('word_settings')} />
      <ParamsList data={shown} />
      {canDiffer && <LinkRow text={st('copy_own_settings')} onPress={openForm} />}
    </View>
  );
};
