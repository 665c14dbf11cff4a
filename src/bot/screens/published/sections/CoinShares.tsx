/*
 * Shows how a published bot's investment is divided among its coins, in a short and a long form.
 * Both start from `coinShares`: the ring merges the smallest shares to stay readable, while the
 * list shows each coin by itself. The ring links to the list when merging has left something out.
 */
import { ScrollView, Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { coinShares, mergeSmallShares } from '@/bot/published/coinShares';
import type { PublishedBot } from '@/bot/published/publishedBot';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { LinkRow } from '@/component/row/LinkRow';
import { ShareRing } from '@/earn/views/ShareRing';
import { shareFormat } from '@/network/number/moneyFormat';
import { CopyBotSectionHeader } from './CopyBotSectionHeader';
import { useLatestRowsOptions } from './Section';

/** Chart of a published bot's coins, with a link to the complete list. Hidden for bots with a single coin. */
export const CoinShares = ({ bot }: { bot: PublishedBot }) => {
  const st = useStr();
  const num = useNum();
  // `onAll` opens the complete list.
  const { onAll } = useLatestRowsOptions(bot, 'shares');
  // Both lists are needed: the full one for the number of coins and for hiding the section, the
  // merged one for the ring.
  const shares = coinShares(bot);
  const displayedShares = mergeSmallShares(shares);
  // Counts the coins before merging, so a bot with several small shares is still shown.
  if (shares.length < 2) return null;
  // The middle shows the real number of coins, not of segments. If 12 coins are merged into 6
  // segments, it says 12, and the link appears as 6 is less than 12. With 3 coins and 3 segments
  // there is no link.
  return (
    <View>
      <CopyBotSectionHeader title={st('bot_basket_title')} style={{ paddingHorizontal: 16 }} />
      <View style={{ paddingHorizontal: 16, paddingTop: 12, gap: 8 }}>
        <ShareRing
          // The smallest shares are merged into one without a name.
          shares={displayedShares.map(({ name, share }) => ({
            name: name ?? st('published_shares_others'),
            value: share,
          }))}
          middle={num(shares.length)}
          caption={st('account_detail_holding_coins')}
        />
        {displayedShares.length < shares.length && <LinkRow text={st('bot_records_all')} onPress={onAll} />}
      </View>
    </View>
  );
};

/** Complete list of coins with their shares. */
export const SmartCopyInvestmentRatioView = ({ bot }: { bot: PublishedBot }) => {
  // The name serves as the key of each row, so the list relies on `coinShares` returning a coin no
  // more than once.
  const num = useNum();
  const style = useStyle(styles);
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: 24 }}>
      {coinShares(bot).map(({ name, share }) => (
        <View key={name} style={style.row}>
          <IconCoinMarket target={name} size={24} />
          <Text style={style.name}>{name}</Text>
          <Text style={style.share}>{num(share, shareFormat)}</Text>
        </View>
      ))}
    </ScrollView>
  );
};

/**
 * `tabular-nums` makes all digits equally wide, so the percentages line up from row to row.
 */
const styles = createStyles((t) => ({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  name: { flex: 1, ...font.body, fontWeight: '600', color: t.accent },
  share: { ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
}));
