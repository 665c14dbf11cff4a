import { map } from 'rxjs';
import { DCMV2 } from '@/earn/dual/DCMV2';
import type { DualProduct } from '@/earn/dual/terms';
import type { ServerQuery } from '@/network/query/cache';

/** Such as "BTC-USDT-DUAL_BASE-1767254400000-65000": coins, type, end in milliseconds, and strike price. */
const pattern = /^(?<base>[\w.]+)-(?<currency>[\w.]+)-(?<dual_type>DUAL_BASE|DUAL_CURRENCY)-\d+-[\d.]+$/;

/** Reads the parameters for requesting a product from its id. Undefined if the id is malformed, as links can contain anything. */
export const tryParseProductId = (product_id: string) => {
  const parts = pattern.exec(product_id)?.groups;
  return parts && { ...parts, product_id };
};

/** Query for the product of a link, which emits undefined if it is no longer offered. No query for a malformed id. */
export const linkedProduct = (productId: string): ServerQuery<DualProduct | undefined> | undefined => {
  const query = tryParseProductId(productId);
  return (
    query && {
      key: ['earnDual', 'linked', productId],
      queryFn: () =>
        DCMV2.queryProductsV3(query).pipe(
          map(({ products }) => products.find(({ product_id }) => product_id === productId)),
        ),
    }
  );
};
