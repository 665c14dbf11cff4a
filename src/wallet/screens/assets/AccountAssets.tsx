/*
 * Draws the dark band with the total value of the account, today's profit, a chart and the VIP
 * level. The caller supplies `total` and `prices`, both of which may be missing, while hooks
 * supply the rest. The total, the profit and the lent funds use the same formatter, so they are
 * written alike. The details of the profit and the choice of currency open as sheets whose code is
 * imported on the first press.
 */
import Eye from 'lucide-react-native/icons/eye';
import EyeOff from 'lucide-react-native/icons/eye-off';
import { Text, useWindowDimensions, View } from 'react-native';
import { useVipLevel } from '@/account/vip/levels';
import { vipName } from '@/account/vip/vipName';
import { usePageActive } from '@/base/activity/usePageActive';
import { toggleAmounts } from '@/base/currency/hiddenAmounts';
import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { createTickerColors } from '@/base/theme/tickerColors';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { MenuButton } from '@/component/choice/MenuButton';
import { ForwardArrow } from '@/component/icon/arrows';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { AnimatedNumberV2 } from '@/component/text/AnimatedNumberV2';
import { useVipConfig } from '@/earn/products/earnSettings';
import { returnFormat } from '@/network/number/moneyFormat';
import type { BalanceSectionList } from '@/wallet/balances/sections';
import { useTrialFundValue } from '@/wallet/balances/trialFunds';
import { useAmountFormatters, useSyncCurrency } from '@/wallet/worth/accountCurrency';
import { useTodayPnl } from '@/wallet/worth/today';
import { AssetHistoryChart } from './AssetHistoryChart';

/** Colors of profits and losses for the dark background, which is the same in both themes. */
const useBandColors = () => {
  // Only the background is fixed here. The other two settings still come from the theme, so
  // profits and losses follow them as elsewhere.
  const { reversed, colorMode } = useTheme();
  // `false` selects the colors for dark backgrounds.
  return createTickerColors(false, reversed, colorMode);
};

/**
 * Profit of the day with its ratio, in the color of a gain or a loss. It can be pressed only if
 * its parts are known.
 */
const TodayProfit = () => {
  const style = useStyle(styles);
  const st = useStr();
  const num = useNum();
  const { valueText } = useAmountFormatters();
  const { increase, decrease } = useBandColors();
  const today = useTodayPnl();
  // A missing profit counts as 0 here, and 0 gets no color of its own, so the text keeps the gray
  // of the line around it. A profit of -5 takes the color for losses, and 5 that for gains.
  const profit = Number(today?.profit ?? 0);
  // Only `undefined` leaves out the parentheses; a ratio of 0 is still shown.
  const ratioText = today?.ratio === undefined ? '' : ` (${num(today.ratio, returnFormat)})`;
  const text = (
    <Text style={style.today}>
      {`${st('assets_today_utc')}  `}
      <Text style={profit !== 0 && { color: profit < 0 ? decrease : increase }}>
        {valueText(today?.profit, { sign: 'always' }) + ratioText}
      </Text>
    </Text>
  );
  // Both results contain the same text. `parts` only decides whether it is wrapped in a button
  // that opens the sheet.
  if (!today?.parts) return text;
  return (
    <TouchableOpacity
      role="button"
      hitSlop={12}
      onPress={() => openLazySheet(() => import('./TodayProfitSheet'), {})}
      style={style.todayButton}
    >
      {text}
      <ForwardArrow size={12} color="#AEB2BD" />
    </TouchableOpacity>
  );
};

const VipTag = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { current } = useVipLevel();
  return (
    <TouchableOpacity hitSlop={12} onPress={() => navigate('VipDetailPage')} style={style.vip}>
      <Text style={style.vipText}>{vipName(st, current)}</Text>
      <ForwardArrow size={10} color={gold} />
    </TouchableOpacity>
  );
};

const ApplyVipButton = () => {
  const st = useStr();
  const style = useStyle(styles);
  // Link to the questionnaire for applicants.
  const [, url] = useVipConfig(usePageActive());
  // Without a link there is nothing to open, so the button is left out and `webview` never gets an
  // empty `url` from here.
  if (!url) return null;
  return (
    <TouchableOpacity
      hitSlop={12}
      onPress={() => navigate('webview', { url, title: st('assets_vip_apply') })}
      style={style.vip}
    >
      <Text style={style.vipText}>{st('assets_vip_apply')}</Text>
    </TouchableOpacity>
  );
};

/** Reduces the font size of long or scaled texts, so that they stay on one line next to the chart. */
const sizeOf = (text: string, fontScale: number) => Math.min(32, Math.floor(400 / text.length / fontScale));

/** Total value of all balances. */
export const AccountAssets = ({ total, prices }: Partial<Pick<BalanceSectionList, 'total' | 'prices'>>) => {
  // Hooks have to run in the same order at each render. One of them, `useTrialFundValue`, is
  // called within the sum of the lent funds, so no early return may be placed before that sum.
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { syncCurrency } = useSyncCurrency();
  const { valueText, hide, isHidden } = useAmountFormatters();
  const { increase, decrease } = useBandColors();
  const { fontScale } = useWindowDimensions();
  // The length of this text sets its font size through `sizeOf`. At a font scale of 1, up to 12
  // characters get the maximum of 32, and 20 characters get 400 / 20 = 20. At a scale of 2, the
  // same 20 characters get 10, as the system enlarges the text again. An empty text divides by
  // zero, which gives `Infinity` and thus 32.
  const text = valueText(total?.totalInUSD);
  // The icon shows the current state, while the label of its button names the action: hidden
  // amounts have the crossed-out eye and the label for showing them.
  const EyeIcon = isHidden ? EyeOff : Eye;
  // Stays `undefined` without a total, so that the line below the total shows "--" and not a
  // balance of zero. That line is left out if BTC is the selected currency, as it would repeat the
  // total.
  const bitcoins = total?.totalInBTC;
  // Funds that the exchange has lent to the user, for earn products and for bots.
  const lentFunds = Number(total?.trialFundInUSD ?? 0) + Number(useTrialFundValue(prices));
  // The chart gets `undefined` while there is no total, because `total &&` stops before `Number`
  // could turn the missing value into `NaN`. The line for lent funds appears only above 0.
  return (
    <View style={[style.band, style.card]}>
      <View style={style.columns}>
        <View style={style.figures}>
          <View style={style.titleRow}>
            <Text role="heading" aria-level={1} style={style.title}>
              {st('assets_total')}
            </Text>
            <TouchableOpacity
              aria-label={st(isHidden ? 'assets_show' : 'assets_hide')}
              hitSlop={12}
              onPress={toggleAmounts}
            >
              <EyeIcon size={20} color="#FFFFFF" />
            </TouchableOpacity>
            <MenuButton
              text={syncCurrency}
              onPress={() => openLazySheet(() => import('./CurrencySheet'), {})}
              style={style.currency}
              textStyle={style.currencyText}
            />
          </View>
          <AnimatedNumberV2 text={text} textStyle={[style.total, { fontSize: sizeOf(text, fontScale) }]} />
          {syncCurrency !== 'BTC' && (
            <Text style={style.equal}>
              {`≈ ${bitcoins === undefined ? '--' : hide(num(bitcoins, { precision: 8, coin: 'BTC' }))}`}
            </Text>
          )}
          <TodayProfit />
          {lentFunds > 0 && (
            <Text style={style.equal}>{st('assets_lent', { value: valueText(lentFunds) })}</Text>
          )}
        </View>
        <AssetHistoryChart now={total && Number(total.totalInUSD)} increase={increase} decrease={decrease} />
      </View>
      <View style={style.vipRow}>
        <VipTag />
        <ApplyVipButton />
      </View>
    </View>
  );
};

/**
 * Components further up can use this constant because they read it when they render, after the
 * whole module has been evaluated.
 */
const gold = '#F7CF7C';

/**
 * The colors are fixed and not taken from the theme, as the band is dark in both themes. The line
 * height of the total stays at 38 while its font size shrinks, so a long amount doesn't change the
 * height of the band. Digits of equal width keep the smaller figures from shifting when their
 * values change.
 */
const styles = createStyles(() => ({
  band: { backgroundColor: '#222222' },
  card: { paddingHorizontal: 16, paddingTop: 12, paddingBottom: 32 },
  columns: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  figures: { flex: 1, gap: 4 },
  titleRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { ...font.body, fontWeight: '600', color: '#FFFFFF' },
  currency: { backgroundColor: 'transparent', paddingHorizontal: 4 },
  currencyText: { color: '#AEB2BD' },
  total: { lineHeight: 38, fontWeight: '700', color: '#FFFFFF' },
  equal: {
    alignSelf: 'flex-start',
    ...font.label,
    color: '#AEB2BD',
    fontVariant: ['tabular-nums'],
  },
  todayButton: { alignSelf: 'flex-start', flexDirection: 'row', alignItems: 'center', gap: 4 },
  today: {
    ...font.label,
    fontWeight: '600',
    color: '#AEB2BD',
    fontVariant: ['tabular-nums'],
  },
  vipRow: { flexDirection: 'row', flexWrap: 'wrap', gap: 16, marginTop: 12 },
  vip: {
    minHeight: 18,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    paddingHorizontal: 6,
    borderRadius: corner.tag,
    borderWidth: 0.5,
    borderColor: '#CCA657',
  },
  vipText: { ...font.tag, color: gold },
}));
