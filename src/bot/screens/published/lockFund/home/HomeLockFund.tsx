/*
 * Builds the home page's section on lock-fund grids from a header, an illustration, live prices
 * and a card for one published bot. Whether the page is active controls the request for the bots,
 * the price updates and the rotation in the card, so these depend on a single flag. The
 * illustration and the header don't wait for any data.
 */
import { Text, View } from 'react-native';
import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { lockFunds } from '@/bot/published/lockFund/lockFunds';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { LoadErrorButton } from '@/component/loading/LoadErrorButton';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { useQuery } from '@/network/query/useQuery';
import { LockFundIllustration } from './LockFundIllustration';
import { LockFundTickers } from './LockFundTickers';
import { ProfitCard } from './ProfitCard';

/**
 * The explanation is imported on the first press, which keeps it out of the home page's initial
 * load.
 */
const explain = () => openLazySheet(() => import('./LockFundExplainer'), {});

/** Section of the home page about lock-fund grids, which trade while the user holds the coin. Shows the first published one. */
export default function HomeLockFund() {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const isActive = usePageActive();
  const { data, error, refetch } = useQuery({ ...lockFunds, enabled: isActive });
  // Undefined while loading, but also when the server returns an empty list. In the second case
  // neither the card nor the skeleton is shown, as the skeleton depends on `data`. A card that is
  // already there stays when a later request fails. The card's key is the bot's id, so another bot
  // gets a new card whose carousel starts at its first profit.
  const bot = data?.[0];
  return (
    <View style={style.section}>
      <View style={style.header}>
        <Text role="heading" style={style.title}>
          {st('lock_fund_home_title')}
        </Text>
        <TouchableOpacity role="button" onPress={explain} style={style.more}>
          <Text style={style.link}>{st('lock_fund_how')}</Text>
          <ForwardArrow size={12} color={secondary} />
        </TouchableOpacity>
      </View>
      <LockFundIllustration />
      <LockFundTickers isLive={isActive} />
      {bot && <ProfitCard key={bot.id} bot={bot} isActive={isActive} />}
      {!data &&
        (error ? <LoadErrorButton onRetry={() => void refetch()} /> : <View style={style.skeleton} />)}
    </View>
  );
}

const styles = createStyles((t) => ({
  section: { paddingHorizontal: 16, gap: 12 },
  header: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
  },
  title: { flexShrink: 1, ...font.title, fontWeight: '600', color: t.accent },
  more: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 2 },
  link: { ...font.label, color: t.secondary },
  // Same height as the loaded card.
  skeleton: { height: 286, borderRadius: corner.card, backgroundColor: t.fill },
}));
