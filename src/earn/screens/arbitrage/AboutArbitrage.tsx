/*
 * Renders the explanatory part of a product page: a general text, the product's own description if
 * it has one, two notes on risk, and a chart of funding rates. The chart's coins are gathered from
 * the displayed product, the other products with the same tag and the parts of them all. Without
 * any coin, the chart is left out.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { baseOf } from '@/earn/products/attributes';
import { earnProducts } from '@/earn/products/productQueries';
import type { ProductProps } from '@/earn/screens/product/ProductPageConfig';
import { BulletPointListView } from '@/earn/views/BulletPointListView';
import { useQuery } from '@/network/query/useQuery';
import { RateHistory } from './RateHistory';

/** Explains an arbitrage product and its risks, with the funding rates of its coins. */
export const AboutArbitrage = ({ tag, product }: ProductProps) => {
  const st = useStr();
  const style = useStyle(styles);
  // Until the products are loaded the list is empty, so the chart can already offer the coins of
  // the displayed product.
  const { data: products = [] } = useQuery(earnProducts(tag));
  // The displayed product comes first, so that the chart starts with its coin. Products can combine several others.
  const allProducts = [product, ...products].flatMap((productOrPart) => [
    productOrPart,
    ...(productOrPart.composite_products ?? []),
  ]);
  // `?? []` makes `flatMap` skip a product without a base coin. The set keeps the first occurrence
  // of each coin, so BTC, ETH, BTC gives BTC, ETH, and the displayed product's coin stays in
  // front.
  const coins = [...new Set(allProducts.flatMap((productOrPart) => baseOf(productOrPart) ?? []))];
  return (
    <View style={style.page}>
      <Text role="heading" style={style.title}>
        {st('earn_readme')}
      </Text>
      <Text style={style.text}>{st('fsa_product_detail_overview_text')}</Text>
      {product.product_desc !== undefined && <Text style={style.text}>{product.product_desc}</Text>}
      <BulletPointListView list={[st('earn_readme_risk'), st('earn_readme_past')]} />
      {coins[0] !== undefined && <RateHistory coins={coins} initialCoin={coins[0]} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { gap: 12, paddingHorizontal: 16, paddingTop: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.accentSub },
}));
