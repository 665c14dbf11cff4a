/*
 * Shows two sections of managed dual products, one for each entry of `sections`, and opens the
 * matching detail page on a tap. Each section runs its own query, so one can show its rows while
 * the other is loading or has failed. An entry ties the `kind` that is queried to the `page` that
 * is opened, and the two must stay paired, as the detail page looks the product up among those of
 * its own kind.
 */
import { ScrollView, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { SignedInPage } from '@/account/views/SignedInPage';
import { navigateTo } from '@/base/route/navigation';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DualProductCoinIcon } from '@/component/icon/DualProductCoinIcon';
import { PagedRows } from '@/component/list/PagedRows';
import type { ManagedProduct } from '@/earn/dual/managed/DualCoinMgrAPI';
import { isOpenForInvestment, managedProducts } from '@/earn/dual/managed/managedProducts';
import { useDualTexts } from '@/earn/screens/dual/useDualTexts';
import { useHideBalance } from '@/earn/views/useHideBalance';
import { useQuery } from '@/network/query/useQuery';

// "managed": the exchange invests for the user. "entrusted": a third party does, and users can't redeem.
const sections = [
  { kind: 'managed', title: 'dual_managed_own', page: 'DualInvestDetailPage' },
  { kind: 'entrusted', title: 'dual_managed_entrusted', page: 'DualEntrustDetailPage' },
] as const;

const ManagedItem = ({ product, onPress }: { product: ManagedProduct; onPress: () => void }) => {
  const { st, nameOf, amountText, rate } = useDualTexts();
  const style = useStyle(styles);
  // Applies only to the user's own amount. The minimum and the rate are terms of the product and
  // stay readable.
  const { isHidden, HIDDEN_TEXT } = useHideBalance();
  // `base` and `currency` are the pair, `coin` is the one that users invest.
  const { base, currency, coin, apr, amount, invest_min } = product;
  const investedText = isHidden ? HIDDEN_TEXT : amountText(amount, coin);
  // The user's investment comes first, so a closed product still shows what they have in it.
  // "0.00" converts to 0 and counts as not invested, whereas an unknown amount becomes `NaN`,
  // which differs from 0 and counts as invested.
  const detailsText = () => {
    if (Number(amount) !== 0) return st('dual_managed_own_amount', { amount: investedText });
    return isOpenForInvestment(product)
      ? st('dual_managed_from', { amount: amountText(invest_min, coin) })
      : st('dual_managed_closed');
  };
  // The colour of the rate depends on whether the product is open, even for users who have
  // invested: `closed` comes after `rate` in the array and overrides its colour.
  return (
    <TouchableOpacity role="button" onPress={onPress} style={style.row}>
      <DualProductCoinIcon base={base} quote={currency} imageSize={32} />
      <View style={style.words}>
        <Text style={style.name}>{nameOf(base)}</Text>
        <Text style={style.small}>{detailsText()}</Text>
      </View>
      <Text style={[style.rate, !isOpenForInvestment(product) && style.closed]}>
        {st('dual_rate_yearly', { rate: rate(apr) })}
      </Text>
    </TouchableOpacity>
  );
};

const Section = ({ kind, title, page }: (typeof sections)[number]) => {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  // Until data arrives, `isPermitted` falls back to true, so the notice about missing permission
  // doesn't flash during loading.
  const list = useQuery(managedProducts(kind));
  // Users without permission still see what they have invested in.
  const { isPermitted = true, products } = list.data ?? {};
  // Without permission, the notice appears, followed by rows only if there are products; an empty
  // list would just repeat that there is nothing. With permission, `PagedRows` is there from the
  // start and also covers loading, errors and the empty state. The tapped product is passed along
  // so that the next page has something to show while it loads the current record.
  return (
    <View>
      <Text role="heading" style={style.title}>
        {st(title)}
      </Text>
      {!isPermitted && <Text style={style.text}>{st('dual_managed_forbidden')}</Text>}
      {(isPermitted || Boolean(products?.length)) && (
        <PagedRows isSection rows={products} list={list} emptyState={st('dual_list_none')}>
          {(product) => (
            <ManagedItem
              key={product.product_id}
              product={product}
              onPress={() => navigateTo(page, { product_id: product.product_id, product })}
            />
          )}
        </PagedRows>
      )}
    </View>
  );
};

/** Dual investments that the exchange or a third party manages for the user. */
export default function ManagedDualProducts() {
  const { st } = useDualTexts();
  const style = useStyle(styles);
  // Added to the padding below, so that the last row can scroll clear of the system's bar: an
  // inset of 34 gives 58.
  const { bottom } = useSafeAreaInsets();
  return (
    <SignedInPage title={st('dual_managed_title')}>
      <ScrollView contentContainerStyle={[style.content, { paddingBottom: bottom + 24 }]}>
        {sections.map((section) => (
          <Section key={section.kind} {...section} />
        ))}
      </ScrollView>
    </SignedInPage>
  );
}

const styles = createStyles((t) => ({
  content: { gap: 32, paddingHorizontal: 16, paddingTop: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { paddingTop: 4, paddingBottom: 8, ...font.body, color: t.secondary },
  row: { minHeight: 64, flexDirection: 'row', alignItems: 'center', gap: 12 },
  words: { flex: 1, gap: 2 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  small: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  rate: { ...font.large, color: t.increase, fontVariant: ['tabular-nums'] },
  closed: { color: t.secondary },
}));
