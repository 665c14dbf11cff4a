/*
 * Opens a sheet with one pair's leverage tiers, each row giving the position size up to which a
 * leverage is available. Callers pass just the pair, as the sheet loads the tiers itself and
 * offers a retry if that fails.
 */
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { ListLoadingOrError } from '@/component/loading/ListLoadingOrError';
import { ParamsList } from '@/component/row/ParamsList';
import { openSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { useLeverageTiers } from '@/futures/pair/leverageTiers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Lists the maximum leverage by position size. */
const TiersSheet = ({ symbol, onClose }: { symbol: ExchangeSymbol; onClose: () => void }) => {
  const st = useStr();
  const num = useNum();
  // Rows take precedence over `error`: once `tiers` is set, the list is shown even if an error is
  // set, too.
  const { data: tiers, error, refetch } = useLeverageTiers(symbol.symbol);
  return (
    <SheetFrame title={st('futures_leverage_tiers')} onClose={onClose}>
      {tiers ? (
        // Reversed, so that the smallest positions come first.
        <ParamsList
          data={tiers.rows.toReversed().map(({ leverage, maxNotional }) => ({
            title: `${leverage}x`,
            value: st('futures_leverage_up_to', { amount: num(maxNotional), coin: symbol.quoteDisplay }),
          }))}
        />
      ) : (
        <ListLoadingOrError error={error} onRetry={() => void refetch()} />
      )}
    </SheetFrame>
  );
};

export const openTiersSheet = (symbol: ExchangeSymbol) => {
  // `close` is read when the user closes the sheet, after `openSheet` has returned. Passing
  // `close` directly would throw, as it isn't initialized yet.
  const close = openSheet(<TiersSheet symbol={symbol} onClose={() => close()} />);
};
