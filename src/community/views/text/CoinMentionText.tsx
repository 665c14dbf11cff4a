import { useMemo } from 'react';
import { Text, type TextProps } from 'react-native';
import { pairsByCoin, splitAtMentions } from '@/community/posts/coinMentions';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { openPair } from '@/market/views/pair/openPair';

/** Marks that reverse letters and digits: "1,250" would read "052,1". Right-to-left languages don't need them. */
const directionOverrides = /[\u202D\u202E]/g;

interface Props extends Omit<TextProps, 'children'> {
  text: string;
}

/** A user's text, in which the names of coins link to their markets. */
export const CoinMentionText = ({ text, style, ...props }: Props) => {
  const symbols = useSymbolAll();
  const parts = useMemo(
    () => splitAtMentions(text.replace(directionOverrides, ''), pairsByCoin(symbols)),
    [text, symbols],
  );
  return (
    // Clip stacked combining characters, which could cover the text above.
    <Text {...props} style={[style, { overflow: 'hidden' }]}>
      {parts.map(({ text: part, at, pair }) =>
        pair ? (
          <Text key={at} role="link" onPress={() => openPair(pair)} style={{ fontWeight: '600' }}>
            {part}
          </Text>
        ) : (
          part
        ),
      )}
    </Text>
  );
};
