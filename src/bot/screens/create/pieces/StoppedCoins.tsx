import { useStr } from '@/base/texts/translate';
import { useMaintainSymbolList } from '@/market/catalogue/maintenance/useMaintenance';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { FieldProblem } from './FieldProblem';

/** Names the coins that can't be traded now: until then, no bot with them can start. */
export const StoppedCoins = ({ keys }: { keys: readonly string[] }) => {
  const st = useStr();
  const stopped = useMaintainSymbolList();
  const coins = keys
    .filter((key) => stopped.includes(key))
    .map((key) => SymbolDataProvider.getSymbol(key)?.baseDisplay ?? key);
  return (
    <FieldProblem
      text={coins.length ? st('bot_create_coins_stopped', { coins: coins.join(', ') }) : undefined}
    />
  );
};
