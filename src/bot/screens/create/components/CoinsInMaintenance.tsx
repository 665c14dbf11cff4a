import { useStr } from '@/base/texts/translate';
import { useMaintainSymbolList } from '@/market/catalogue/maintenance/useMaintenance';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { FieldProblem } from './FieldProblem';

/** Error text for coins under maintenance: a new bot can't start with them. `keys`: their pairs ("BTC/USDT"). */
export const CoinsInMaintenance = ({ keys }: { keys: readonly string[] }) => {
  const st = useStr();
  const keysInMaintenance = useMaintainSymbolList();
  const coins = keys
    .filter((key) => keysInMaintenance.includes(key))
    .map((key) => SymbolDataProvider.getSymbol(key)?.baseDisplay ?? key);
  return (
    <FieldProblem
      text={coins.length ? st('bot_create_coins_stopped', { coins: coins.join(', ') }) : undefined}
    />
  );
};
