import { useMemo } from 'react';
import { type Translate, useStr } from '@/base/texts/translate';
import { payCardApi } from '@/card/requests';
import { spotSourceId, type CardIssuer, type TransferSource } from '@/card/terms';
import { earnProduct } from '@/earn/products/productQueries';
import { StakingModuleTag } from '@/earn/terms';
import { useQuery } from '@/network/query/useQuery';

type SourceNames = Pick<TransferSource, 'product_id' | 'product_name'>;

/** Displayed name of a source: the spot account or an arbitrage product. Requests contain its `product_name` instead. */
export const sourceName = ({ product_id, product_name }: SourceNames, st: Translate): string =>
  product_id === spotSourceId ? st('card_source_spot') : `${st('word_arbitrage')}-${product_name}`;

/** Query for the earn product of a source. */
export const arbitrageProduct = (productId: string) => earnProduct(StakingModuleTag.fsArbitrageV2, productId);

export interface NamedSource extends TransferSource {
  name: string;
}

/** Accounts and products from which an issuer's cards can be topped up, also automatically. `list` is undefined while loading. */
export const useGetAutoTransferConfigList = (issuer: CardIssuer) => {
  const st = useStr();
  const {
    data,
    isFetching: loading,
    error,
    refetch: refresh,
  } = useQuery(payCardApi.getTransferSources(issuer));
  const list = useMemo(
    () => data?.map((source): NamedSource => ({ ...source, name: sourceName(source, st) })),
    [data, st],
  );
  return { list, loading, error, refresh };
};
