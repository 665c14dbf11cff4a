import { useMemo } from 'react';
import { Text, type TextProps } from 'react-native';
import { mentionsIn, pairsByCoin } from '@/community/posts/coinMentions';
import { useSymbolAll } from '@/market/catalogue/useSymbols';
import { openPair } from '@/market/views/pair/openPair';

/** Marks that turn letters and digits round: "1,250" would read "052,1". Languages that are written so need none. */
const turning = /[\u202D\u202E]/g;

interface Props extends Omit<TextProps, 'children'> {
  text: string;
}

/** What somebody has written. The names of coins in it lead to their markets. */
export const CoinMentionText = ({ text, style, ...props }: Props) => {
  const symbols = useSymbolAll();
  const parts = useMemo(() => mentionsIn(text.replace(turning, ''), pairsByCoin(symbols)), [text, symbols]);
  return (
    // Letters can bear towers of marks, which would cover what stands above them.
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
