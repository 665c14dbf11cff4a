import { type Ref, useState } from 'react';
import { Image, Text, type TextProps, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { isVip } from '@/account/vip/levels';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { Curve } from '@/component/drawing/Curve';
import { GradientFill } from '@/component/drawing/GradientFill';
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

/** A picture has its own size, whatever the phone's texts are set to. */
const Words = (props: TextProps) => <Text allowFontScaling={false} {...props} />;

const Profile = () => {
  const style = useStyle(styles);
  const { fill } = useTheme();
  const { avatar, nickname } = useAccountInfo();
  const [missing, setMissing] = useState('');
  return (
    <View style={style.profile}>
      <Words numberOfLines={1} style={style.name}>
        {nickname}
      </Words>
      {avatar && avatar !== missing && (
        <Picture uri={avatar} side={24} color={fill} onError={() => setMissing(avatar)} />
      )}
    </View>
  );
};

const mostCoins = 5;

/** The largest coins lie on the others, and a number stands for the rest. */
const Coins = ({ coins }: { coins: readonly string[] }) => {
  const style = useStyle(styles);
  const more = coins.length - mostCoins;
  return (
    <View style={style.coins}>
      {coins.slice(0, mostCoins).map((coin, i) => (
        <View key={coin} style={{ marginStart: i ? -6 : 0, zIndex: mostCoins - i }}>
          <IconCoinMarket target={coin} size={20} />
        </View>
      ))}
      {more > 0 && <Words style={style.more}>{`+${more}`}</Words>}
    </View>
  );
};

const Head = ({
  title,
  tags,
  coin,
  coins,
  face,
  titleLines,
}: PosterData & Pick<PosterLayout, 'titleLines'>) => {
  const style = useStyle(styles);
  const { fill } = useTheme();
  const [missing, setMissing] = useState('');
  // Few know a stock by the name of its token.
  const { tokenInfoMap: stocks } = useUSStockTokenInfoByLang({
    locale: useLocale(),
    isActive: coin !== undefined,
  });
  const stock = coin && stocks.get(getSymbolShortNameCoin(coin))?.short_name;
  const hasCoins = coins !== undefined && coins.length > 1;
  const shownTags = [...(stock ? [stock] : []), ...(tags ?? [])];
  return (
    <View style={style.head}>
      {coin !== undefined && !hasCoins && <IconCoinMarket target={coin} size={40} />}
      {face !== undefined && face !== missing && (
        <Picture uri={face} side={40} color={fill} onError={() => setMissing(face)} />
      )}
      <View style={style.titles}>
        <Words numberOfLines={titleLines} style={style.title}>
          {title}
        </Words>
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

/** Digits and capitals are about so wide, in parts of their height. */
const [digit, capital] = [0.56, 0.76];
const widthOf = (text: string) =>
  text.length * digit + (text.match(/[A-Z]/g)?.length ?? 0) * (capital - digit);
const padding = 24;
const sideWidth = 224;

/** A long figure gets smaller: a part of it would be another one. */
const fitting = (text: string, largest: number, room: number) =>
  Math.floor(Math.min(largest, room / widthOf(text)));

const mostInLine = 3;

/** What the user shows around: one large figure, how it came to that, and a code by which others come. */
export const Poster = ({ data, layout, setting, ref }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const account = useAccountInfo();
  const { referralCode } = account;
  const isMember = isVip(account);
  const { width, height, isWide = false, curve: curveHeight } = layout;
  const invitation = useReferralLink();
  const {
    background,
    main,
    curve = [],
    notes = [],
    draw,
    said = '',
    link = invitation,
    scan,
    code = referralCode,
  } = data;
  const colors = { rise: theme.increase, fall: theme.decrease, plain: theme.accent };
  const color = colors[main?.tone ?? 'plain'];
  const hasCurve = curve.length > 1;
  const room = width - 2 * padding - (isWide ? sideWidth : 0);
  const largest = hasCurve ? layout.figure : layout.alone;
  const lines = layout.lines + (hasCurve || isWide ? 0 : 1);
  const rows = data.rows
    .filter(({ isAmount }) => !isAmount || setting.showPnl)
    .slice(0, lines * (isWide ? 1 : mostInLine));
  // Two lines of two look better than three and one.
  const inLine = rows.length < mostInLine || rows.length === 4 ? 2 : mostInLine;
  const cell = isWide ? sideWidth - 2 * padding : room / inLine;
  const figures = (
    <View style={isWide ? style.column : style.rows}>
      {rows.map(({ title, value }) => (
        <View key={title} style={{ width: cell, paddingEnd: isWide ? 0 : 8 }}>
          <Words numberOfLines={1} style={style.caption}>
            {title}
          </Words>
          <Words numberOfLines={1} style={[style.value, { fontSize: fitting(value, 14, cell - 8) }]}>
            {value}
          </Words>
        </View>
      ))}
    </View>
  );
  const head = <Head {...data} titleLines={layout.titleLines} />;
  const foot = (
    <View style={[style.foot, isMember && style.band]}>
      {isMember && <GradientFill colors={['#FEE3C2', '#FEAE6D']} end={[1, 1]} />}
      <View style={style.titles}>
        <Words numberOfLines={2} style={[style.join, isMember && style.member]}>
          {scan ?? st('share_scan')}
        </Words>
        {scan === undefined && code !== undefined && code !== main?.value && (
          <Words numberOfLines={2} style={[style.caption, isMember && style.member]}>
            {st('bot_share_code', { code })}
          </Words>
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
          <Words style={style.app}>{BuildConfig.getAppName(useLocale())}</Words>
          {setting.showProfile && <Profile />}
        </View>
        {draw ? (
          <View style={style.own}>
            {head}
            {draw(layout)}
          </View>
        ) : (
          <>
            {head}
            {main && (
              <View>
                <Words numberOfLines={1} style={style.label}>
                  {main.label}
                </Words>
                <Words
                  style={[
                    style.figure,
                    { color, fontSize: fitting(main.value, largest, room), lineHeight: largest * 1.15 },
                  ]}
                >
                  {main.value}
                </Words>
              </View>
            )}
            {said !== '' && (
              // Beside the figures, a fifth of what a text has alone.
              <Words numberOfLines={Math.floor(layout.text / 5)} style={style.said}>
                {said}
              </Words>
            )}
            {hasCurve && (
              <Curve
                values={curve}
                height={curveHeight}
                color={color}
                strokeWidth={2.5}
                endColor={color}
                notes={notes.map(({ tone, ...note }) => ({ ...note, color: colors[tone] }))}
              />
            )}
            {!isWide && figures}
          </>
        )}
        {!isWide && foot}
      </View>
      {isWide && (
        <View style={style.side}>
          {/* The code keeps its place at the bottom. */}
          {draw ? <View /> : figures}
          {foot}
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
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  titles: { flex: 1, gap: 4 },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 4, height: 16, overflow: 'hidden' },
  coins: { flexDirection: 'row', alignItems: 'center' },
  more: { marginStart: 4, ...font.label, color: t.secondary },
  own: { gap: 16 },
  label: { ...font.body, color: t.secondary },
  figure: { fontWeight: '600', fontVariant: ['tabular-nums'] },
  said: { ...font.body, color: t.accent },
  rows: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 12 },
  column: { gap: 8 },
  caption: { ...font.label, color: t.secondary },
  value: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  foot: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  // It reaches the edges, whatever stands around it.
  band: {
    marginHorizontal: -padding,
    marginBottom: -padding,
    paddingHorizontal: padding,
    paddingVertical: 12,
  },
  // On gold, in both themes.
  member: { color: '#6B2C00' },
  join: { ...font.body, fontWeight: '600', color: t.accent },
}));
