/*
 * Serves all product kinds with one component: the route name selects the tag, and the tag selects
 * the queries and the page configuration. The product comes from its own query or, until that has
 * an answer, from the cached list. Header and body use the same object, so they always agree.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import { View } from 'react-native';
import type { StackParams } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { PageHeader } from '@/component/page/PageHeader';
import { earnProduct, earnProducts } from '@/earn/products/productQueries';
import { queries } from '@/network/query/queries';
import { useQuery } from '@/network/query/useQuery';
import { pageConfigOf } from './productPageConfigs';
import { type ProductPageName, productTags } from './productPages';
import { ProductView } from './ProductView';

/** The page of an earn product. Each kind has its own route name. */
export default function EarnProductPage() {
  const st = useStr();
  const style = useStyle(styles);
  const { name } = useRoute<RouteProp<StackParams, ProductPageName>>();
  const tag = productTags[name];
  const { productId = '' } = useParams(name) ?? {};
  // The product is often cached by the list that the user came from.
  const cachedProduct = queries.read(earnProducts(tag))?.find(({ product_id }) => product_id === productId);
  const query = useQuery(earnProduct(tag, productId));
  // The query's own answer replaces the cached entry as soon as it arrives. If the query fails, a
  // cached product stays on the screen, and the error only shows without one. The `key` below
  // resets the state of the view when the product changes.
  const product = query.data ?? cachedProduct;
  return (
    <View style={style.page}>
      <PageHeader
        title={product ? pageConfigOf(tag, product).title(product, st) : st('earn_product_title')}
      />
      {product ? (
        <ProductView key={productId} tag={tag} product={product} />
      ) : (
        <PageLoadingOrError query={query} />
      )}
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, overflow: 'hidden', backgroundColor: t.bg },
}));
