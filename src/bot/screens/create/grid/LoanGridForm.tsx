import { useStr } from '@/base/texts/translate';
import type { BotFormProps } from '@/bot/create/BotKind';
import { formTermsOf } from '@/bot/create/formTerms';
import { useLeverageRates, useLiquidationBar } from '@/bot/loanGrid/leverages';
import { BotUnAvailablePage } from '@/bot/screens/create/components/BotUnAvailablePage';
import { LoadingView } from '@/component/loading/LoadingView';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { GridFields } from './GridFields';

/** Form for grids that trade with borrowed money, if the pair supports them. */
export default function LoanGridForm(props: BotFormProps) {
  const { kind, symbol, onPick } = props;
  const st = useStr();
  // Rates are multiples of the user's own money, such as 3 for a leverage of 3x.
  const { rates, isError, refetch } = useLeverageRates(symbol.base, symbol.quote);
  // Maximum ratio of the debt to the grid's value.
  const liquidationBar = useLiquidationBar(symbol.base, symbol.quote);
  if (!rates && isError)
    return (
      <BotUnAvailablePage
        desc={st('loan_grid_leverages_failed')}
        enterText={st('common_try_again')}
        onEnterPress={() => void refetch()}
      />
    );
  if (!rates) return <LoadingView size={24} style={{ flex: 1 }} />;
  // A loan grid trades with the loan only, so its leverage excludes the user's own money. A leverage grid trades with both.
  const isLoanGrid = formTermsOf(kind.type).borrows === 'loan';
  const leverages = rates
    .map((rate) => new SafeDecimal(rate).minus(isLoanGrid ? 1 : 0).toNumber())
    .filter((rate) => rate > (isLoanGrid ? 0 : 1));
  if (leverages.length)
    return <GridFields {...props} loanTerms={{ isLoanGrid, leverages, liquidationBar }} />;
  return (
    <BotUnAvailablePage
      desc={st('drawer_leverage_unavailable_desc')}
      enterText={st('drawer_leverage_select_symbol')}
      onEnterPress={onPick}
    />
  );
}
