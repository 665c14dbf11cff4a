import { Children, type ReactNode } from 'react';
import { Text } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Ticker } from '@/market/ticker/Ticker';

interface Props {
  ticker?: Ticker;
  /** Shown after the volume. */
  children?: ReactNode;
}

/**
 * Volume of the last 24 hours in the user's currency, so that pairs with different quote coins can be compared. The text is short
 * enough to need no automatic font size, which would slow down scrolling.
 */
export const VolumeText = ({ ticker, children }: Props) => {
  const style = useStyle(styles);
  const valueText = useValueText();
  // `fiat` is the base coin's price in US dollars. `valueText` converts dollars to the user's currency.
  const volume = ticker && Number(ticker.baseVol) * ticker.fiat;
  // A volume alone always fits. Browsers clip each text with `numberOfLines` separately, which slows down scrolling.
  const isAlone = Children.toArray(children).length === 0;
  return (
    <Text numberOfLines={isAlone ? undefined : 1} style={style.text}>
      {valueText(volume, { short: true })}
      {children}
    </Text>
  );
};

const styles = createStyles((t) => ({
  text: { ...font.tag, fontVariant: ['tabular-nums'], color: t.secondary },
}));
