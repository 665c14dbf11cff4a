import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { useValueText } from '@/base/currency/shownValue';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Ticker } from '@/market/ticker/Ticker';

interface Props {
  ticker?: Ticker;
  /** What else stands in the line. */
  children?: ReactNode;
}

/**
 * What was traded of a pair in a day, in the user's currency: favourites have many quote coins. It is short enough to stand
 * as it is: fitting it into its place would slow down lists that fly past.
 */
export const VolumeText = ({ ticker, children }: Props) => {
  const style = useStyle(styles);
  const valueText = useValueText();
  const volume = ticker && Number(ticker.baseVol) * ticker.fiat;
  return (
    <Text numberOfLines={1} style={style.text}>
      {valueText(volume, { short: true })}
      {children}
    </Text>
  );
};

const styles = createStyles((t) => ({
  text: { ...font.tag, fontVariant: ['tabular-nums'], color: t.secondary },
}));
