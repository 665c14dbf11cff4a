/*
 * Shows the stakes that the user holds in a locked product, and opens the renewal settings. The
 * holding in `userProduct` decides whether there is a card at all, and also whether the stakes are
 * requested. `PagedRows` gets both the rows and the query they come from, and each row combines an
 * amount with the text of `termState`.
 */
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { Card } from '@/component/layout/Card';
import { PagedRows } from '@/component/list/PagedRows';
import { isLocked } from '@/earn/products/earnKinds';
import type { ProductProps } from '@/earn/screens/product/ProductPageConfig';
import { runningStakes } from '@/earn/staking/stakes';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { useQuery } from '@/network/query/useQuery';
import { openTermSettings } from './openers';
import { termState } from './termState';
import { termTexts } from './termTexts';

/** The user's stakes with the ends of their terms, and a link to the renewal settings. */
export const StakesCard = ({ tag, product, userProduct }: ProductProps) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { year_minute: date } = useDateFormatter();
  // Hides the amounts only. The ends of the terms stay readable.
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  // The amount is compared as a number, so "0" and "0.00" both count as no holding. An amount that
  // can't be parsed becomes `NaN`, which differs from 0, so the card stays.
  const hasLockedHolding =
    isLocked(tag, product) && userProduct.holding !== undefined && Number(userProduct.holding.amount) !== 0;
  // Polls, as stakes are paid out by themselves at the end of their terms.
  const stakes = useQuery({
    ...runningStakes(tag, product),
    enabled: hasLockedHolding,
    refetchInterval: 30_000,
  });
  // This return has to stay below the hooks, as React needs the same hooks in each render. Until
  // there is a holding, `enabled` keeps the query above from sending requests.
  if (!hasLockedHolding) return null;
  const coin = SymbolDataProvider.getCoinDisplay(product.coin);
  // One stake with an id is enough for the link to the settings, which then leave out the stakes
  // without one. In the rows, the key can fall back to an empty string because stakes without an
  // id are merged into one.
  return (
    <Card style={style.card}>
      <View style={style.row}>
        <Text style={style.title}>{st('earn_terms_title')}</Text>
        {/* Without an id, the renewal can't be changed. */}
        {stakes.data?.some(({ txid }) => txid) && (
          <TouchableOpacity
            role="button"
            hitSlop={14}
            onPress={() => openTermSettings({ tag, product })}
            style={style.settings}
          >
            <Text style={style.quiet}>{st(termTexts(tag).settings)}</Text>
            <ForwardArrow size={16} color={secondary} />
          </TouchableOpacity>
        )}
      </View>
      <PagedRows
        isSection
        rows={stakes.data}
        list={stakes}
        // If the server omits the length of the term (`NaN`), the product may be locked or not. The card then shows "--" instead of
        // claiming that no terms are running.
        emptyState={product.lock_days > 0 ? st('earn_terms_none') : '--'}
      >
        {(stake) => (
          <View key={stake.txid ?? ''} style={style.row}>
            <Text style={style.amount}>
              {isHidden ? HIDDEN_TEXT : num(stake.amount, { precision: 8, coin })}
            </Text>
            <Text style={[style.quiet, style.state]}>{termState(stake, { st, date })}</Text>
          </View>
        )}
      </PagedRows>
    </Card>
  );
};

/**
 * In a narrow row the amount keeps its width, while the state beside it shrinks and wraps, aligned
 * to the right.
 */
const styles = createStyles((t) => ({
  card: { padding: 16, gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 16 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  settings: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4 },
  amount: { flexShrink: 0, ...font.body, color: t.accent, fontVariant: ['tabular-nums'] },
  quiet: { flexShrink: 1, ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  state: { textAlign: 'right' },
}));
