import { useStr } from '@/base/texts/translate';
import { PagedRows } from '@/component/list/PagedRows';
import { useProfitDays } from '@/earn/records/profitDays';
import type { ProductProps } from '@/earn/screens/product/ProductPageConfig';
import { NextProfit } from './NextProfit';
import { ProfitGroupHistoryListItem } from './ProfitGroupHistoryListItem';

/** Daily profits of an arbitrage product. */
export const ProfitHistory = ({ tag, product, userProduct }: ProductProps) => {
  const st = useStr();
  return (
    <>
      {
        // With an investment, the server adds the next profit to the records of the current day. `holding` is undefined while
        // loading; without an investment, its amount is "0".
        Number(userProduct.holding?.amount) === 0 && <NextProfit product={product} />
      }
      <PagedRows
        pages={useProfitDays({ tag, productId: product.product_id })}
        emptyState={st('earn_records_no_profit')}
      >
        {(day) => <ProfitGroupHistoryListItem key={day.time} product={product} day={day} />}
      </PagedRows>
    </>
  );
};
