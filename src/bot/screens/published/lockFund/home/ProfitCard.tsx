/*
 * Presents one published lock-fund grid: its coin, name and leader, its earnings, a few key
 * figures and a button that opens its details. All data comes with the `bot` prop, so the card
 * itself requests nothing. `isActive` is passed on to the carousel and affects nothing else here.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { ageText } from '@/base/texts/spanText';
import { withDirection } from '@/base/texts/textDirection';
import { useLocale, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { percentText, profitFigure as profitAmountOf } from '@/bot/card/figureTexts';
import type { LockFundBot } from '@/bot/published/lockFund/lockFunds';
import { VButton } from '@/component/button/VButton';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { AnimatedNumberV2 } from '@/component/text/AnimatedNumberV2';
import { coinName, pairText } from '@/market/pair/coinName';
import { isDollar } from '@/network/edition/dollarCoins';
import { ProfitCarousel } from './ProfitCarousel';

/**
 * Equal flex values divide the row evenly: three columns, or two when there are no copies to show.
 */
const Figure = ({ title, value }: { title: string; value: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.figure}>
      <Text style={style.value}>{value}</Text>
      <Text style={style.second}>{title}</Text>
    </View>
  );
};

/**
 * Total and latest profits of a published lock-fund grid: a long-term grid whose coin balance is part of its result. The latest
 * profits rotate while `isActive` is true.
 */
export const ProfitCard = ({ bot, isActive }: { bot: LockFundBot; isActive: boolean }) => {
  const st = useStr();
  const locale = useLocale();
  const num = useNum();
  const style = useStyle(styles);
  // `gain` is the return as a fraction.
  const { id, type, name, leader, base, quote, profit, gain, copies, startTime, latest } = bot;
  // The heading is the bot's name, or its pair if it has no name. The pair is therefore repeated
  // here only for bots with a name. `filter` drops missing parts, so no separator is left over: a
  // bot with neither name nor leader gets an empty subtitle.
  const subtitle = [name && pairText(bot), leader && st('copy_list_by', { name: leader })]
    .filter(Boolean)
    .join(' · ');
  // The total and the carousel share one condition, so a grid with another quote coin shows
  // neither, though its return, age and copies remain. `percentText` expects percentages, hence
  // the factor: a `gain` of 0.125 is passed as 12.5. The age is calculated while rendering, as the
  // card has no timer to update it. The button passes both id and type, which together tell the
  // detail page which order to open.
  return (
    <View style={style.card}>
      <View style={style.header}>
        <IconCoinMarket target={base} size={32} />
        <View style={style.texts}>
          <Text numberOfLines={1} style={style.name}>
            {name || pairText(bot)}
          </Text>
          <Text numberOfLines={1} style={style.second}>
            {withDirection(subtitle, locale)}
          </Text>
        </View>
      </View>
      {/* Hidden for other quote coins, as the server doesn't specify the currency of their `profit`. */}
      {isDollar(quote) && (
        <View>
          <Text style={style.second}>{st('lock_fund_earned')}</Text>
          <View style={style.total}>
            <AnimatedNumberV2
              // Only the value of the figure is used, so it needs no title.
              text={profitAmountOf('', profit, quote).value}
              textStyle={style.sum}
            />
            <Text style={style.coin}>{coinName(quote)}</Text>
          </View>
          <ProfitCarousel data={latest} coin={coinName(quote)} isRunning={isActive} />
        </View>
      )}
      <View style={style.figures}>
        <Figure title={st('copy_gain')} value={percentText(gain * 100)} />
        <Figure title={st('lasting')} value={ageText(startTime)} />
        {copies > 0 && <Figure title={st('lock_fund_copies')} value={num(copies)} />}
      </View>
      <VButton
        text={st('lock_fund_see')}
        onPress={() => navigate('EBBotFeedDetail', { hmOrderId: id, hmOrderType: type })}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { padding: 16, gap: 16, borderRadius: corner.card, borderWidth: 1, borderColor: t.divider },
  header: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  texts: { flex: 1 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  second: { ...font.label, color: t.secondary },
  total: { flexDirection: 'row', alignItems: 'baseline', gap: 4 },
  sum: { ...font.hero, fontWeight: '600', color: t.accent },
  coin: { ...font.body, fontWeight: '600', color: t.accent },
  figures: { flexDirection: 'row', gap: 16 },
  figure: { flex: 1 },
  value: {
    ...font.large,
    fontWeight: '600',
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
}));
