/*
 * Draws the whole poster at the fixed size of its layout. The glow lies behind everything, and the
 * main column holds brand, header and content. Narrow layouts put the titled values and the footer
 * with the QR code below the content, wide ones in a column of their own. `renderContent` replaces
 * figure, quotation, chart and rows, but header and footer stay. The tone of the main figure sets
 * the colour of the figure, the chart and, unless there is a background picture, the glow.
 */
import { type Ref, useState } from 'react';
import { Image, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useLocale } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { GradientFill } from '@/component/drawing/GradientFill';
import { LineChart } from '@/component/drawing/LineChart';
import { Picture } from '@/platform/picture/picture';
import { type PosterLayout, posterPadding } from '@/share/layouts';
import type { PosterData, PosterSetting } from '@/share/poster';
import { AppMark } from './AppMark';
import { FixedSizeText } from './FixedSizeText';
import { fontSizeFor } from './fontSizeFor';
import { PosterFooter } from './PosterFooter';
import { PosterHeader } from './PosterHeader';
import { TitledValues } from './TitledValues';

interface Props {
  data: PosterData;
  layout: PosterLayout;
  /**
   * `showProfile` adds name and avatar to the brand line, `showPnl` keeps the rows marked as
   * amounts.
   */
  setting: PosterSetting;
  /**
   * Refers to the outermost view, which has the exact size of the layout. `collapsable={false}`
   * there keeps Android from flattening the view away, which would leave the ref without a native
   * view.
   */
  ref?: Ref<View>;
}

/**
 * Name and avatar of the current user, at the end of the brand line. A long name is cut to one
 * line and shrinks, so that the avatar keeps its place.
 */
const Profile = () => {
  const style = useStyle(styles);
  const { fill } = useTheme();
  const { avatar, nickname } = useAccountInfo();
  // Holds the address that failed instead of a flag: a broken avatar disappears, but a new address
  // is tried again.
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

/** Width of the column with rows and QR code in wide layouts. */
const sideWidth = 224;

/** The picture that users share: a main figure with its chart, and a QR code with an invitation. */
export const Poster = ({ data, layout, setting, ref }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const { width, height, isWide = false, chartHeight } = layout;
  const { background, main, curve = [], notes = [], renderContent, quote = '' } = data;
  // Shared by the figure, the chart and its markers, so that a tone has the same colour everywhere
  // on the poster.
  const colors = { rise: theme.increase, fall: theme.decrease, plain: theme.accent };
  // Without a main figure, the chart and the glow get the accent colour. A figure with the tone
  // "plain" has the accent colour too, but its glow takes the frame colour.
  const color = colors[main?.tone ?? 'plain'];
  // A line needs two points. With a single value, the poster is laid out as if it had no chart,
  // with the larger figure and possibly one more line of rows.
  const hasCurve = curve.length > 1;
  // Width for the figure on one line. At a width of 375, this is 375 - 48 = 327. The wide layout
  // also gives up the side column: 600 - 48 - 224 = 328.
  const availableWidth = width - 2 * posterPadding - (isWide ? sideWidth : 0);
  // Upper limit, which `fontSizeFor` gets together with the text and the width. The line height is
  // derived from this limit and not from the resulting size, so the figure's line is equally high
  // for short and long values: 72 * 1.15 = 82.8.
  const maxFontSize = hasCurve ? layout.figureSize : layout.figureSizeAlone;
  // Without a chart, there is space for one more line. Not in wide layouts, as the values are beside the chart there.
  const maxLines = layout.rowLines + (hasCurve || isWide ? 0 : 1);
  // Created once, then placed in the main or the side column. Hidden amounts are removed before
  // the line limit applies, so they take no space from the rows after them. The side column leaves
  // 224 - 48 = 176 for the values.
  const titledValues = (
    <TitledValues
      // Users can hide the amounts of their profits.
      rows={data.rows.filter(({ isAmount }) => !isAmount || setting.showPnl)}
      maxLines={maxLines}
      isWide={isWide}
      availableWidth={isWide ? sideWidth - 2 * posterPadding : availableWidth}
    />
  );
  // Used in both branches below. With custom content, it is grouped with that content at a fixed
  // gap, as the main column would otherwise spread the two apart.
  const header = <PosterHeader {...data} titleLines={layout.titleLines} />;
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
        {renderContent ? (
          <View style={style.customContent}>
            {header}
            {renderContent(layout)}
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
            {quote !== '' && (
              // The figure and the chart need most of the space, so the quotation gets a fifth of the lines that would fit alone.
              <FixedSizeText numberOfLines={Math.floor(layout.textLines / 5)} style={style.quote}>
                {quote}
              </FixedSizeText>
            )}
            {hasCurve && (
              <LineChart
                values={curve}
                height={chartHeight}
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
            {!isWide && titledValues}
          </>
        )}
        {!isWide && <PosterFooter {...data} />}
      </View>
      {isWide && (
        <View style={style.side}>
          {/* Keeps the QR code at the bottom. */}
          {renderContent ? <View /> : titledValues}
          <PosterFooter {...data} />
        </View>
      )}
    </View>
  );
};

/**
 * The glow is positioned absolutely and comes first in the poster, so it takes no space and the
 * columns are drawn over it. `main` fills the width that the side column leaves. `figure` has no
 * font size, as that depends on its text.
 */
const styles = createStyles((t) => ({
  poster: { flexDirection: 'row', backgroundColor: t.bg, overflow: 'hidden' },
  glow: { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0, opacity: t.isDark ? 0.24 : 0.16 },
  main: { flex: 1, justifyContent: 'space-between', gap: 8, padding: posterPadding },
  side: {
    width: sideWidth,
    justifyContent: 'space-between',
    gap: 8,
    padding: posterPadding,
    backgroundColor: t.fill,
  },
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
  customContent: { gap: 16 },
  label: { ...font.body, color: t.secondary },
  figure: { fontWeight: '600', fontVariant: ['tabular-nums'] },
  quote: { ...font.body, color: t.accent },
}));
