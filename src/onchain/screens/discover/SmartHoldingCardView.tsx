/*
 * The first five tokens of the list are displayed with their value, the number of wallets that
 * hold them and a bar. A tap on a row opens the token's page. The tokens keep the order in which
 * they were passed, so the longest bar isn't necessarily the first.
 */
import { Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FractionBar } from '@/component/progress/FractionBar';
import { toNumberOrZero } from '@/network/answer/fields';
import { useWalletFormatters } from '@/onchain/amounts';
import type { GatheredToken } from '@/onchain/records/rankedTokens';
import { useWalletColors } from '@/onchain/views/brand';
import { TokenName } from '@/onchain/views/token/TokenName';
import { Section } from './Section';

const maxTokens = 5;

/** Tokens held by successful wallets. The bar shows the value relative to the highest one. */
export const SmartHoldingCardView = ({ tokens }: { tokens: readonly GatheredToken[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { amber, amberGround } = useWalletColors();
  const format = useWalletFormatters();
  const displayedTokens = tokens.slice(0, maxTokens);
  // Taken from the displayed tokens alone, so that one of them fills its bar even if a token that
  // was cut off is worth more. With values of 400 and 100, the largest is 400 and the shares are 1
  // and 0.25.
  const largest = Math.max(...displayedTokens.map(({ usd_value }) => toNumberOrZero(usd_value)));
  // Without tokens, `Math.max` gets no arguments and returns minus infinity. This return keeps
  // that value from being used, and hides the title as well.
  if (!displayedTokens.length) return null;
  return (
    <Section title={st('trade_wallet_smart_holding')} period={st('word_7_days')}>
      <View>
        {displayedTokens.map((token) => (
          <TouchableOpacity
            key={token.token_address || token.symbol}
            onPress={() => navigate('WalletCoinDetailPage', { token_address: token.token_address })}
            style={style.row}
          >
            <View style={style.line}>
              <TokenName
                token={token}
                detail={st('onchain_holding_wallets', { count: token.wallet_count })}
              />
              <Text numberOfLines={1} style={style.value}>
                {format.dollars(token.usd_value, { short: true })}
              </Text>
            </View>
            <FractionBar
              share={Number(token.usd_value) / largest}
              color={amber}
              style={[style.bar, { backgroundColor: amberGround }]}
            />
          </TouchableOpacity>
        ))}
      </View>
    </Section>
  );
};

/**
 * The rows carry the padding at the sides, as `Section` gives its content none, so the whole width
 * reacts to a tap.
 */
const styles = createStyles((t) => ({
  row: { gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  value: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  // Aligned with the token's name.
  bar: { marginStart: 48 },
}));
