import { type Ref, useState } from 'react';
import { Image, Text, type TextProps, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { isVip } from '@/account/vip/levels';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { GradientFill } from '@/component/drawing/GradientFill';
import { LineChart } from '@/component/drawing/LineChart';
import { IconCoinMarket } from '@/component/icon/IconCoinMarket';
import { TagView } from '@/component/text/TagView';
import { getSymbolShortNameCoin } from '@/market/tags/getSymbolShortNameCoin';
import { useUSStockTokenInfoByLang } from '@/market/tags/useUSStockTokenInfo';
import { Picture } from '@/platform/picture/picture';
import type { PosterLayout } from '@/share/layouts';
import { useReferralLink } from '@/share/links';
import type { PosterData, PosterSetting } from '@/share/poster';
import { AppMark } from './AppMark';
import { ShareQR } from './ShareQR';

interface Props {
  data: PosterData;
  layout: PosterLayout;
  setting: PosterSetting;
  ref?: Ref<View>;
}

/** Ignores the system's font size, as the picture has a fixed size. */
const FixedSizeText = (props: TextProps) => <Text allowFontScaling={false} {...props} />;

const Profile = () => {
  const style = useStyle(styles);
  const { fill } = useTheme();
  const { avatar, nickname } = useAccountInfo();
  const [failedUrl, setFailedUrl] = useState('');
  return (
    <View style={style.profile}>
      <FixedSizeText numberOfLines={1} style={style.name}>
        {nickname}
      </FixedSizeText>
      {avatar && avatar !== failedUrl && (
        <Picture uri={avatar} side={24} color={fill} onError={() => setFailedUrl(avatar)} />
      )}
    </View>
  );
};

const maxCoins = 5;

/** Overlapping coin icons, the largest share in front, and the number of further coins. */
const Coins = ({ coins }: { coins: readonly string[] }) => {
  const style = useStyle(styles);
  const hiddenCoinCount = coins.length - maxCoins;
  return (
    <View style={style.coins}>
      {coins.slice(0, maxCoins).map((coin, i) => (
        <View key={coin} style={{ marginStart: i ? -6 : 0, zIndex: maxCoins - i }}>
          <IconCoinMarket target={coin} size={20} />
        </View>
      ))}
      {hiddenCoinCount > 0 && <FixedSizeText style={style.more}>{`+${hiddenCoinCount}`}</FixedSizeText>}
    </View>
  );
};

const PosterHeader = ({
  title,
  tags,
  coin,
  coins,
  avatar: avatarUrl,
  titleLines,
}: PosterData & Pick<PosterLayout, 'titleLines'>) => {
  const style = useStyle(styles);
  const { fill } = useTheme();
  const [failedUrl, setFailedUrl] = useState('');
  // Stocks are better known by their company's short name than by their token.
  const { tokenInfoMap: stocks } = useUSStockTokenInfoByLang({
    locale: useLocale(),
    isActive: coin !== undefined,
  });
  const stock = coin && stocks.get(getSymbolShortNameCoin(coin))?.short_name;
  const hasCoins = coins !== undefined && coins.length > 1;
  const shownTags = [...(stock ? [stock] : []), ...(tags ?? [])];
  return (
    <View style={style.header}>
      {coin !== undefined && !hasCoins && <IconCoinMarket target={coin} size={40} />}
      {avatarUrl !== undefined && avatarUrl !== failedUrl && (
        <Picture uri={avatarUrl} side={40} color={fill} onError={() => setFailedUrl(avatarUrl)} />
      )}
      <View style={style.titles}>
        <FixedSizeText numberOfLines={titleLines} style={style.title}>
          {title}
        </FixedSizeText>
        {hasCoins && <Coins coins={coins} />}
        {shownTags.length > 0 && (
          <View style={style.tags}>
            {shownTags.map((tag) => (
              <TagView key={tag} allowFontScaling={false}>
                {tag}
              </TagView>
            ))}
          </View>
        )}
      </View>
    </View>
  );
};

/** Approximate width of digits and capitals, relative to the font size. */
const [digitWidth, capitalWidth] = [0.56, 0.76];
const widthOf = (text: string) =>
  text.length * digitWidth + (text.match(/[A-Z]/g)?.length ?? 0) * (capitalWidth - digitWidth);
const padding = 24;
/** Width of the column with rows and QR code in wide layouts. */
const sideWidth = 224;

/** Shrinks the font so that the figure is never cut off: a cut figure would read as another number. */
const fontSizeFor = (text: string, maxFontSize: number, availableWidth: number) =>
  Math.floor(Math.min(maxFontSize, availableWidth / widthOf(text)));

const maxColumns = 3;

/** The picture that users share: a main figure with its chart, and a QR code with an invitation. */
export const Poster = ({ data, layout, setting, ref }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const account = useAccountInfo();
  const { referralCode } = account;
  const isVipUser = isVip(account);
  const { width, height, isWide = false, chartHeight: curveHeight } = layout;
  const invitation = useReferralLink();
  const {
    background,
    main,
    curve = [],
    notes = [],
    renderContent: drawCustomContent,
    quote: quoteText = '',
    link = invitation,
    scanText: scanCaption,
    // By default, left out if the QR code leads elsewhere.
    code = scanCaption === undefined ? referralCode : undefined,
  } = data;
  const colors = { rise: theme.increase, fall: theme.decrease, plain: theme.accent };
  const color = colors[main?.tone ?? 'plain'];
  const hasCurve = curve.length > 1;
  const availableWidth = width - 2 * padding - (isWide ? sideWidth : 0);
  const maxFontSize = hasCurve ? layout.figureSize : layout.figureSizeAlone;
  // Without a chart, one more line fits. In wide layouts, the rows are in a column of their own.
  const lines = layout.rowLines + (hasCurve || isWide ? 0 : 1);
  const rows = data.rows
    .filter(({ isAmount }) => !isAmount || setting.showPnl)
    .slice(0, lines * (isWide ? 1 : maxColumns));
  // Two rows of two look better than three and one.
  const columns = rows.length < maxColumns || rows.length === 4 ? 2 : maxColumns;
  const columnWidth = isWide ? sideWidth - 2 * padding : availableWidth / columns;
  const figures = (
    <View style={isWide ? style.column : style.rows}>
      {rows.map(({ title, value }) => (
        <View key={title} style={{ width: columnWidth, paddingEnd: isWide ? 0 : 8 }}>
          <FixedSizeText numberOfLines={1} style={style.caption}>
            {title}
          </FixedSizeText>
          <FixedSizeText
            numberOfLines={1}
            style={[style.value, { fontSize: fontSizeFor(value, 14, columnWidth - 8) }]}
          >
            {value}
          </FixedSizeText>
        </View>
      ))}
    </View>
  );
  const header = <PosterHeader {...data} titleLines={layout.titleLines} />;
  const footer = (
    <View style={[style.footer, isVipUser && style.memberBand]}>
      {isVipUser && <GradientFill colors={['#FEE3C2', '#FEAE6D']} end={[1, 1]} />}
      <View style={style.titles}>
        <FixedSizeText numberOfLines={2} style={[style.scanCaption, isVipUser && style.member]}>
          {scanCaption ?? st('share_scan')}
        </FixedSizeText>
        {code !== undefined && code !== main?.value && (
          // Left out on invitation posters, whose main figure is the code.
          <FixedSizeText numberOfLines={2} style={[style.caption, isVipUser && style.member]}>
            {st('bot_share_code', { code })}
          </FixedSizeText>
        )}
      </View>
      <ShareQR size={72} qrUrl={link} />
    </View>
  );
  return (
    <View ref={ref} collapsable={false} style={[style.poster, { width, height }]}>
      <View style={style.glow}>
        {background === undefined ? (
          <GradientFill colors={[main?.tone === 'plain' ? theme.frame : color, theme.bg]} end={[0.6, 0.6]} />
        ) : (
          <Image source={{ uri: background }} style={{ flex: 1 }} />
        )}
      </View>
      <View style={style.main}>
        <View style={style.brand}>
          <AppMark size={24} />
          <FixedSizeText style={style.app}>{BuildConfig.getAppName(useLocale())}</FixedSizeText>
          {setting.showProfile && <Profile />}
        </View>
        {drawCustomContent ? (
          <View style={style.customContent}>
            {header}
            {drawCustomContent(layout)}
          </View>
        ) : (
          <>
            {header}
            {main && (
              <View>
                <FixedSizeText numberOfLines={1} style={style.label}>
                  {main.label}
                </FixedSizeText>
                <FixedSizeText
                  style={[
                    style.figure,
                    {
                      color,
                      fontSize: fontSizeFor(main.value, maxFontSize, availableWidth),
                      lineHeight: maxFontSize * 1.15,
                    },
                  ]}
                >
                  {main.value}
                </FixedSizeText>
              </View>
            )}
            {quoteText !== '' && (
              // Beside a figure, a quotation gets a fifth of the lines that a text alone has.
              <FixedSizeText numberOfLines={Math.floor(layout.textLines / 5)} style={style.quoteText}>
                {quoteText}
              </FixedSizeText>
            )}
            {hasCurve && (
              <LineChart
                values={curve}
                height={curveHeight}
                color={color}
                strokeWidth={2.5}
                endColor={color}
                markers={notes.map(({ tone, ...note }) => ({
                  ...note,
                  color: colors[tone],
                  ...(tone === 'plain' && { letterColor: theme.onAccent }),
                }))}
              />
            )}
            {!isWide && figures}
          </>
        )}
        {!isWide && footer}
      </View>
      {isWide && (
        <View style={style.side}>
          {/* Keeps the QR code at the bottom. */}
          {drawCustomContent ? <View /> : figures}
          {footer}
        </View>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  poster: { flexDirection: 'row', backgroundColor: t.bg, overflow: 'hidden' },
  glow: { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0, opacity: t.isDark ? 0.24 : 0.16 },
  main: { flex: 1, justifyContent: 'space-between', gap: 8, padding },
  side: { width: sideWidth, justifyContent: 'space-between', gap: 8, padding, backgroundColor: t.fill },
  brand: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  app: { ...font.large, fontWeight: '600', color: t.accent },
  profile: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 6,
    paddingStart: 16,
  },
  name: { flexShrink: 1, ...font.body, color: t.secondary },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  titles: { flex: 1, gap: 4 },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 4, height: 16, overflow: 'hidden' },
  coins: { flexDirection: 'row', alignItems: 'center' },
  more: { marginStart: 4, ...font.label, color: t.secondary },
  customContent: { gap: 16 },
  label: { ...font.body, color: t.secondary },
  figure: { fontWeight: '600', fontVariant: ['tabular-nums'] },
  quoteText: { ...font.body, color: t.accent },
  rows: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 12 },
  column: { gap: 8 },
  caption: { ...font.label, color: t.secondary },
  value: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  footer: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  // Reaches the edges of the poster.
  memberBand: {
    marginHorizontal: -padding,
    marginBottom: -padding,
    paddingHorizontal: padding,
    paddingVertical: 12,
  },
  // Text on gold, the same in light and dark mode.
  member: { color: '#6B2C00' },
  scanCaption: { ...font.body, fontWeight: '600', color: t.accent },
}));
