import { usePartOfUserValue } from '@/base/store/userValue';
import { useStr } from '@/base/texts/translate';
import { ListEnd } from '@/component/list/ListEnd';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { type CustomAsset, isVirtualSymbol } from '@/futures/account/customAsset';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import { usePositionsList } from '@/futures/account/positionsList';
import { allManualLockKey, closeAllManual } from '@/futures/screens/close/closeAllManual';
import { ListBar } from '@/futures/screens/components/ListBar';
import { ListPlaceholder } from '@/futures/screens/components/ListPlaceholder';
import { useAppPreferences } from '@/order/choices/appPreferences';
import { EmptyAccountGuide } from './EmptyAccountGuide';
import { FuturePositionCard } from './FuturePositionCard';

/** Smaller balances are rounding remainders: the account counts as empty. */
const dust = 1e-8;

/** Whether the account has real or only demo funds; undefined if it is empty. An unknown balance counts as funds. */
const fundsIn = (asset: CustomAsset | undefined) => {
  const coins = asset?.balances.filter(({ assets }) => !(Number(assets) <= dust)) ?? [];
  if (coins.some(({ coin }) => !isVirtualSymbol(coin))) return 'real';
  return coins.length ? 'practice' : undefined;
};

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
  // Contains all pairs, with the displayed one first.
  const { positions, isLoading } = usePositionsList({ symbol, active: isActive });
  const funds = usePartOfUserValue(customAssets, fundsIn, isActive);
  const isPairOnly = useAppPreferences('positionPairType') === 'current';
  if (isLoading) return <ListPlaceholder onRetry={refreshAccountDetail} />;
  if (!positions.length && funds !== 'real')
    return (
      <EmptyAccountGuide
        isPractising={funds === 'practice' && isVirtualSymbol(symbol)}
        // One-click positions are paid from the spot account, except in demo money.
        needsFunds={!isOneClick || isVirtualSymbol(symbol)}
      />
    );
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
