import { navigate } from '@/base/route/navigation';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { createFromSeed } from '@/bot/create/seed';
import { type RecommendedGrid, useGridV4FuturesRecommendAI } from '@/bot/futuresGrid/suggestions';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { Options } from '@/component/choice/Options';
import { SkeletonRows } from '@/component/list/SkeletonRows';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { pairText } from '@/market/pair/coinName';

const count = 5;

const keyOf = ({ base, trend }: RecommendedGrid) => `${base} ${trend}`;

/**
 * Opens the form with the pair and the settings of a recommended grid. The form takes its initial settings from the record of
 * another bot, as for copies, so this converts the recommendation into such a record.
 */
const openForm = (grid: RecommendedGrid, amount: string) => {
  const { base, quote, strategy_id: id, low, high, grid_count, leverage, trend } = grid;
  const order = convertToExchangeOrder({
    hm_order_id: id,
    hm_order_type: ExchangeOrderType.gridV4Futures,
    base,
    quote,
    hm_order_data: { top: high, bottom: low, row: grid_count, grid_type: 'arithmetic', leverage, trend },
  });
  if (!order) return;
  navigate('CreateBotDetails', {
    botType: 'future_grid_v4',
    botCreateSource: 'APP_BOT_AI',
    params: createFromSeed({
      order,
      copyType: 'ai',
      copyFrom: id,
      invest: { amount, coin: quote },
    }),
  });
};

interface Props {
  /** The user's investment in USDT. */
  amount: string;
  onChoose: (grid: RecommendedGrid) => void;
}

const RecommendedGrids = ({ amount, onChoose }: Props) => {
  const st = useStr();
  const num = useNum();
  const query = useGridV4FuturesRecommendAI({ quote_investment: Number(amount), limit: count });
  // After a failed request, a cached empty list isn't shown, as there can be recommendations by now.
  const isOutdated = Boolean(query.error) && query.data?.length === 0;
  const grids = isOutdated ? undefined : query.data;
  const percentOf = (rate?: string) => num(rate, { style: 'percent', precision: 2 });
  return (
    <SheetFrame title={st('futures_grid_recommended', { amount: num(amount, { coin: 'USDT' }) })}>
      {!grids && <PageLoadingOrError query={query} skeleton={<SkeletonRows />} />}
      {grids?.length === 0 && <EmptyComponent text={st('grid_create_no_proposal')} />}
      {grids && (
        <Options
          options={grids.map((grid) => ({
            key: keyOf(grid),
            title: pairText(grid),
            text: [
              st(grid.trend === 'short' ? 'futures_grid_short' : 'futures_grid_long'),
              `${grid.leverage}x`,
              `${st('grid_create_annualized')}: ${percentOf(grid.annualized)}`,
            ].join(' · '),
          }))}
          onChoose={(key) => {
            const grid = grids.find((candidate) => keyOf(candidate) === key);
            if (grid) onChoose(grid);
          }}
        />
      )}
    </SheetFrame>
  );
};

/** Lists recommended grids of several pairs for an amount. */
export const showRecommendedGrids = (amount: string) => {
  const close = openSheet(
    <RecommendedGrids
      amount={amount}
      onChoose={(grid) => {
        close();
        openForm(grid, amount);
      }}
    />,
  );
};
