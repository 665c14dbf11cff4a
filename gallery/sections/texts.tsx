/*
 * Shows the text components and the helpers for number, date and colour texts, with fixed samples
 * next to two live parts. `Rolling` passes one number through the formatter and the price
 * comparison at each press, and `Clock` renders itself every second. Both keep their state to
 * themselves, so their updates don't render the rest of the page again. The page itself reads the
 * theme and hands it on to helpers that are plain functions and can't read it on their own.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';
import { useEffectOnce, useInterval } from '@/component/hooks/timing';
import { AutoFitText } from '@/component/spare/AutoFitText';
import { FontText } from '@/component/spare/FontText';
import { momentDateFormatYearMinutes } from '@/component/spare/momentDate';
import {
  CustomText,
  getVolatileTextStyle,
  returnByTheme,
  StyleUtils,
  transparentColor,
  useStyleCreator,
  padNumber,
  toFullWidthDigits,
} from '@/component/spare/texts';
import { AnimatedNumberV2 } from '@/component/text/AnimatedNumberV2';
import { CurrencyText } from '@/component/text/CurrencyText';
import { getFitFontSize } from '@/component/text/getFitFontSize';
import { getDecimalSeparator, toNonExponential, useNumberFormatter } from '@/component/text/numberTexts';
import { ShrinkingText } from '@/component/text/ShrinkingText';
import { usePriceChange } from '@/component/text/usePriceChange';
import { VolatileText } from '@/component/text/VolatileText';
import { VText } from '@/component/text/VText';
import { Example, Examples } from '../GalleryPage';
import { longText } from '../samples';

/**
 * A press changes `value`, and both texts follow from it: the formatted number rolls to its new
 * digits, and the direction becomes 1 or -1, since the colour needs only a sign.
 */
const Rolling = () => {
  const { accent } = useTheme();
  const format = useNumberFormatter();
  const [value, setValue] = useState(98_765.43);
  // The hook gets just the current value, so remembering the earlier one is its task. The result
  // is used as a yes or no: whatever isn't true reads as "It fell".
  const { isPriceUp } = usePriceChange(value);
  // Rounding before the division keeps two decimals: a random 0.5 gives 10,000,000 and then
  // 100,000. The results run from 0 to 200,000.
  return (
    <View style={{ gap: 12 }}>
      <AnimatedNumberV2 text={format(value)} textStyle={{ fontSize: 28, fontWeight: '600', color: accent }} />
      <VolatileText value={isPriceUp ? 1 : -1}>{isPriceUp ? 'It rose' : 'It fell'}</VolatileText>
      <VButton text="Next" onPress={() => setValue(Math.round(Math.random() * 20_000_000) / 100)} />
    </View>
  );
};

/**
 * Elapsed time is the difference between two clock readings, not a count of ticks, so late or
 * skipped ticks don't add up to an error.
 */
const Clock = () => {
  const { accent } = useTheme();
  // The function form creates the date on mounting only, not again at each render.
  const [now, setNow] = useState(() => new Date());
  const [start, setStart] = useState(0);
  // Runs after the first render, so `start` is a little later than the first `now`.
  useEffectOnce(() => setStart(Date.now()));
  // A new `Date` object each time makes React render; changing the old one in place would not.
  useInterval(() => setNow(new Date()), 1000);
  const parts = [now.getHours(), now.getMinutes(), now.getSeconds()];
  // `map` also passes the index, so an optional second parameter in `padNumber` would receive 0, 1
  // and 2 here. `Math.max` covers a `start` later than `now`: 600 ms gives −0.6, rounds to −1 and
  // shows as 0. Otherwise seconds round to the nearest, so 1.5 shows as 2.
  return (
    <Text style={{ color: accent }}>
      {parts.map(padNumber).join(':')}, {padNumber(Math.max(0, Math.round((now.getTime() - start) / 1000)))} s
    </Text>
  );
};

export default function Texts() {
  const theme = useTheme();
  // Also handed as a function to `getDecimalSeparator`, so the separator shown there matches the
  // numbers formatted beside it.
  const format = useNumberFormatter();
  // Holds a colour only, so spreading it last in the 20% example leaves the padding and background
  // as they are.
  const own = useStyleCreator(({ velkor }) => ({ color: velkor }));
  // The middle `AutoFitText` sample has 8 characters, and its width of 100 and maximum of 15 are
  // those passed to `getFitFontSize` above it, so that line tells the size for this case. The
  // samples around it have 5 and 16 characters. JavaScript writes 1e-7 with an exponent by itself,
  // which makes it a fitting input for `toNonExponential`. `returnByTheme` takes the dark value
  // first.
  return (
    <Examples>
      <Example name="AnimatedNumberV2, usePriceChange">
        <Rolling />
      </Example>
      <Example name="VolatileText, getVolatileTextStyle">
        <VolatileText value={1.5}>+1.50%</VolatileText>
        <VolatileText value="-0.01" />
        <Text style={getVolatileTextStyle(-1, theme)}>−1.00%</Text>
      </Example>
      <Example name="CurrencyText">
        <CurrencyText text="1,234.56" currency="USDT" />
        <CurrencyText
          text="+12.30"
          currency="BTC"
          textStyle={{ color: theme.increase, fontSize: 20 }}
          currencyStyle={{ fontSize: 10 }}
        />
        <CurrencyText text="0.5" currency="" />
      </Example>
      <Example name="FontText">
        <FontText textThemeColorKey="accent">{longText.trim()}</FontText>
        <FontText textThemeColorKey="accent" fontFamily="medium" numberOfLines={1}>
          {longText}
        </FontText>
        <FontText useRiseAndFallColor judgeRiseAndFallColorValue={-0.1} fontSize={14}>
          −0.10%
        </FontText>
      </Example>
      <Example name="VText, CustomText">
        <VText fontWeight="bold" style={{ color: theme.accent }}>
          The same weight on all phones
        </VText>
        <CustomText textAlign="center">In the middle</CustomText>
      </Example>
      <Example name="ShrinkingText">
        {[200, 80, 50].map((width) => (
          <View key={width} style={{ width }}>
            <ShrinkingText style={{ color: theme.accent }}>$1,234.56</ShrinkingText>
          </View>
        ))}
      </Example>
      <Example name="AutoFitText, getFitFontSize">
        <Text style={{ color: theme.accent }}>8 characters: {getFitFontSize(100, 8, 15)}</Text>
        {['+1.5%', '+12,345%', '+123,456,789.12%'].map((text) => (
          <AutoFitText
            key={text}
            textWidth={100}
            maxFontSize={15}
            style={{ color: theme.accent, width: 100 }}
          >
            {text}
          </AutoFitText>
        ))}
      </Example>
      <Example name="useNumberFormatter, getDecimalSeparator, toFullWidthDigits">
        {[1_234_567.891, -0.5, 1.5e-7].map((value) => (
          <Text key={value} style={{ color: theme.accent }}>
            {format(value)} · {toFullWidthDigits(format(value))}
          </Text>
        ))}
        <Text style={{ color: theme.accent }}>{toNonExponential(1e-7)}</Text>
        <Text style={{ color: theme.accent }}>0{getDecimalSeparator(format)}1</Text>
      </Example>
      <Example name="padNumber, useInterval, useEffectOnce, momentDateFormatYearMinutes">
        <Clock />
        <Text style={{ color: theme.accent }}>{momentDateFormatYearMinutes(1_798_761_540_000)}</Text>
      </Example>
      <Example name="StyleUtils.hex2rgba, transparentColor, returnByTheme, useStyleCreator">
        <Text style={{ padding: 8, backgroundColor: StyleUtils.hex2rgba('#FF7028', 0.2), ...own }}>20%</Text>
        <Text style={{ padding: 8, backgroundColor: transparentColor('#FF7028', 0.5), color: theme.accent }}>
          {returnByTheme(theme, ['50%, dark', '50%, light'])}
        </Text>
      </Example>
    </Examples>
  );
}
