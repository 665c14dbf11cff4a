import { useState } from 'react';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { SliderTopBar } from '@/component/tabs/SliderTopBar';
import type { CompositeInvestEntry } from '@/earn/composite/splitAmount';
import { isProductAutoRebalancing } from '@/earn/products/attributes';
import { localizedFieldText } from '@/wallet/withdrawal/amount';
import { FSACompositeProductInvestAIRecommend } from './FSACompositeProductInvestAIRecommend';
import { FSACompositeProductInvestManual } from './FSACompositeProductInvestManual';
import { type Portfolio, PortfolioPage } from './PortfolioPage';

const titles = ['fsa_composite_recommended', 'fsa_composite_own_choice'] as const;

interface InitialValues {
  amount?: string;
  /** Amount for each part by its id. Used after a failed portfolio change, to invest in the planned parts. */
  plan?: Readonly<Record<string, string>>;
}

const Forms = ({ amount = '', plan, ...portfolio }: Portfolio & InitialValues) => {
  const st = useStr();
  // A plan opens the form with an amount for each part.
  const [index, setIndex] = useState(plan ? 1 : 0);
  /** Amount in the recommended form. */
  const [totalText, setTotalText] = useState(localizedFieldText(amount));
  /** Amounts in the manual form, by the ids of the parts. */
  const [partTexts, setPartTexts] = useState<ReadonlyMap<string, string>>(
    () => new Map(Object.entries(plan ?? {}).map(([id, partAmount]) => [id, localizedFieldText(partAmount)])),
  );
  const recommended = { ...portfolio, text: totalText, onChange: setTotalText };
  // The exchange rebalances the portfolio, so amounts for single parts wouldn't last.
  if (isProductAutoRebalancing(portfolio.product.attributes))
    return <FSACompositeProductInvestAIRecommend {...recommended} />;
  /** Opens the form for own amounts, filled in with the recommended ones. */
  const adjust = (split: readonly CompositeInvestEntry[]) => {
    setPartTexts(
      new Map(
        split.map(({ product, amount: partAmount }) => [product.product_id, localizedFieldText(partAmount)]),
      ),
    );
    setIndex(1);
  };
  return (
    <>
      <SliderTopBar
        items={titles.map((title) => ({ title: st(title) }))}
        index={index}
        onSelected={setIndex}
        style={{ marginHorizontal: 16, marginVertical: 8 }}
      />
      {index === 0 ? (
        <FSACompositeProductInvestAIRecommend {...recommended} onEditManually={adjust} />
      ) : (
        <FSACompositeProductInvestManual {...portfolio} texts={partTexts} onChange={setPartTexts} />
      )}
    </>
  );
};

/** Invests in several parts of a portfolio, distributed by the app or by the user. */
export default function FSACompositeProductInvestPage() {
  const st = useStr();
  const { productId = '', ...initialValues } = useParams('FSACompositeProductInvestPage') ?? {};
  return (
    <PortfolioPage title={st('fixed_deposit_invest')} productId={productId}>
      {(portfolio) => <Forms {...portfolio} {...initialValues} />}
    </PortfolioPage>
  );
}
