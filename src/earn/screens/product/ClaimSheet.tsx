/*
 * Shows the unclaimed profit of one product and sends the claim for it. The work is done in two
 * stages: the product is loaded first, because its coin is needed to query the profit. Until both
 * have arrived, the same sheet frame shows the loading state or the error, so the user can close
 * it at any stage.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { mayHaveSucceeded } from '@/change/reportOutcome';
import { HorizontalTips } from '@/component/layout/HorizontalTips';
import { PageLoadingOrError, type QueryStatus } from '@/component/loading/PageLoadingOrError';
import { ParamsList } from '@/component/row/ParamsList';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { earnLockKey } from '@/earn/money/changeEarn';
import { claim } from '@/earn/money/claim';
import { earnProduct, unclaimedProfits } from '@/earn/products/productQueries';
import type { EarnProduct } from '@/earn/terms';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useQuery } from '@/network/query/useQuery';
import type { ProductReference } from './ProductPageConfig';

interface Props extends ProductReference {
  onDone: () => void;
}

const LoadingSheet = ({ query, onDone }: Pick<Props, 'onDone'> & { query: QueryStatus }) => {
  const st = useStr();
  return (
    <SheetFrame title={st('fsa_claim_profit')} onClose={onDone}>
      <PageLoadingOrError query={query} />
    </SheetFrame>
  );
};

const Profit = ({ tag, product, onDone }: Omit<Props, 'productId'> & { product: EarnProduct }) => {
  const st = useStr();
  const num = useNum();
  const { product_id, coin } = product;
  const isBusy = useBusy(earnLockKey(product_id));
  // The query takes a list of products and returns a map by `product_id`. Here the list has a
  // single entry.
  const query = useQuery(unclaimedProfits(tag, coin, [product_id]));
  const { data } = query;
  if (!data) return <LoadingSheet query={query} onDone={onDone} />;
  // A product without an entry in the map counts as having nothing to claim: `amount` becomes '0',
  // which disables the button, and the two partial amounts stay undefined, so that their rows are
  // omitted.
  const { amount = '0', product_profit_amount, bonus_profit_amount } = data.get(product_id) ?? {};
  const amountText = (value: string | undefined) =>
    value && num(value, { precision: 8, coin: SymbolDataProvider.getCoinDisplay(coin) });
  // The claim names only the product, not the amount on the screen. The sheet also closes if the
  // outcome is uncertain, and stays open only after a definite failure, so that the user can try
  // again.
  const send = async () => {
    const outcome = await claim({ tag, productIds: [product_id] });
    if (mayHaveSucceeded(outcome)) onDone();
  };
  return (
    <SheetFrame
      title={st('fsa_claim_profit')}
      onClose={onDone}
      actions={[
        {
          text: st('earn_claim_amount', { amount: amountText(amount) ?? '' }),
          loading: isBusy,
          disabled: !(Number(amount) > 0),
          onPress: () => void send(),
        },
      ]}
    >
      <HorizontalTips text={st('earn_claim_warning')} style={{ marginBottom: 12 }} />
      <ParamsList
        omitEmpty
        data={[
          { title: st('earn_claim_product'), value: amountText(product_profit_amount) },
          { title: st('earn_claim_bonus'), value: amountText(bonus_profit_amount) },
          { title: st('earn_claim_total'), value: amountText(amount) },
          { title: st('earn_claim_to'), value: st('earn_claim_account') },
        ]}
      />
    </SheetFrame>
  );
};

/** Claims the profit of a product. */
export default function ClaimSheet({ tag, productId, onDone }: Props) {
  const query = useQuery(earnProduct(tag, productId));
  const { data: product } = query;
  // `Profit` is mounted only with a loaded product, so its hooks can rely on the coin.
  return product ? (
    <Profit tag={tag} product={product} onDone={onDone} />
  ) : (
    <LoadingSheet query={query} onDone={onDone} />
  );
}
