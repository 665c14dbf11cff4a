import { isProductNewUser } from '@/earn/products/attributes';
import { feeText } from '@/earn/products/redemptionFees';
import type { ProductPageConfig, RecordTab } from '@/earn/screens/product/ProductPageConfig';
import { Transactions } from '@/earn/screens/records/Transactions';
import { AboutArbitrage } from './AboutArbitrage';
import { ArbitrageRates } from './ArbitrageRates';
import { ProfitHistory } from './ProfitHistory';
import { arbitrageRateTitle } from './rateTitles';

/** Tabs of arbitrage products: profits with their funding rates, transactions, and an explanation, which guests see, too. */
export const arbitrageRecords: readonly RecordTab[] = [
  { key: 'profits', title: 'earn_records_profits', Records: ProfitHistory },
  { key: 'transactions', title: 'earn_records_transactions', Records: Transactions },
  { key: 'about', title: 'earn_about', Records: AboutArbitrage, explainsProduct: true },
];

/** Page of products that hold a coin and the opposite futures position, and earn the funding rate. */
export const arbitragePageConfig: ProductPageConfig = {
  title: ({ product_name }, st) => st('fs_arbitrage_detail_title', { product: product_name }),
  rateTitle: arbitrageRateTitle,
  facts: (product, texts) => [
    { title: texts.st('earn_redeem_fee'), value: feeText(product, texts) },
    {
      title: texts.st('earn_arbitrage_for'),
      // Rows without a value are omitted.
      value: isProductNewUser(product.attributes) ? texts.st('earn_arbitrage_new_users') : undefined,
    },
  ],
  Cards: ArbitrageRates,
  records: arbitrageRecords,
  investRows: (product, _, texts) => [{ title: texts.st('earn_redeem_fee'), value: feeText(product, texts) }],
  requiresIdentityCheck: true,
};
