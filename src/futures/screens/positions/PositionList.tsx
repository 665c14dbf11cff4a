/*
 * Lists the open futures positions, either of all pairs or only of the displayed one, depending on
 * a stored preference. Loading comes first, then a guide for accounts with neither positions nor
 * funds, then the list with its filter bar. The cards receive only an id, while the positions held
 * here serve for filtering, counting and closing.
 */
import { usePartOfUserValue } from '@/base/store/userValue';
import { useStr } from '@/base/texts/translate';
import { ListEnd } from '@/component/list/ListEnd';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import { usePositionsList } from '@/futures/account/positionsList';
import { hasRealFunds } from '@/futures/screens/account/hasRealFunds';
import { allManualLockKey, closeAllManual } from '@/futures/screens/close/closeAllManual';
import { ListBar } from '@/futures/screens/components/ListBar';
import { ListPlaceholder } from '@/futures/screens/components/ListPlaceholder';
import { useDefaultSymbolDisplay } from '@/market/catalogue/useSymbolWithDefault';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { EmptyAccountGuide } from './EmptyAccountGuide';
import { FuturePositionCard } from './FuturePositionCard';

const emptyStyle = { paddingVertical: 32 };

interface Props {
  /** Pair displayed on the page. */
  symbol: string;
  /** While `false`, the list isn't updated. */
  isActive: boolean;
  /** The pair has the one-click form. */
  isOneClick?: boolean;
}

export const PositionList = ({ symbol, isActive, isOneClick = false }: Props) => {
  const st = useStr();
  const { quote } = useDefaultSymbolDisplay(symbol);
  // Contains all pairs, with the displayed one first.
  const { positions, isLoading } = usePositionsList({ symbol, active: isActive });
  // Read before the early returns below, as hooks have to run in the same order on every render.
  const hasFunds = usePartOfUserValue(customAssets, hasRealFunds, isActive);
  const isPairOnly = useAppPreferences('positionPairType') === 'current';
  // Has to precede the check for an empty list: until the positions have loaded, an empty list
  // doesn't mean that there are none.
  if (isLoading) return <ListPlaceholder onRetry={refreshAccountDetail} />;
  // Tests the unfiltered list, so positions in other pairs are enough to skip the guide. An
  // account with funds but no positions gets the plain empty message further down.
  if (!positions.length && !hasFunds)
    return (
      <EmptyAccountGuide
        isPractising={isVirtualSymbol(symbol)}
        // One-click positions are paid from the spot account.
        needsFunds={!isOneClick}
        coin={quote}
      />
    );
  // With one BTC and two ETH positions on the BTC page, the pair filter leaves one card. The bar
  // then stays, but without its button, which needs at least two displayed positions.
  const displayedPositions = isPairOnly
    ? positions.filter((position) => position.symbol === symbol)
    : positions;
  // The filter stays visible while it hides positions in other pairs.
  return (
    <>
      {(positions.length > 1 || isPairOnly) && (
        <ListBar
          preference="positionPairType"
          action={
            displayedPositions.length > 1
              ? {
                  text: st('close_all'),
                  lockKey: allManualLockKey,
                  // Passes the filtered list, so positions hidden by the filter are not part of
                  // the request.
                  onPress: () => void closeAllManual(displayedPositions),
                }
              : undefined
          }
        />
      )}
      {!displayedPositions.length && (
        <EmptyComponent drawing="candles" text={st('list_footer_no_position_data')} style={emptyStyle} />
      )}
      {displayedPositions.map(({ position_id }) => (
        <FuturePositionCard key={position_id} id={position_id} isActive={isActive} />
      ))}
      {displayedPositions.length > 0 && <ListEnd />}
    </>
  );
};
