import Wallet from 'lucide-react-native/icons/wallet';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { DropDownSelector, SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { toast } from '@/component/toast/toast';
import {
  type InvestmentSource,
  canPayFor,
  keyOfSource,
  pairForSource,
} from '@/futures/open/investmentSource';
import { openWithSource } from '@/futures/open/oneClick/openWithSource';
import { selectInvestmentSource } from '@/futures/open/useInvestmentSource';
import { MultiRichOrderType } from '@/futures/propTrading/multiRich';
import { confirmLeavingPropTrading } from '@/futures/screens/open/confirmLeavingPropTrading';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

/** Returns the name of a source: the user's own balance, a bonus, or a stage of prop trading. */
export const useSourceText = () => {
  const st = useStr();
  const num = useNum();
  return (source: InvestmentSource): string => {
    if (source.type === 'own') return st('one_click_own_money');
    if (source.type === 'bonus') return st('one_click_bonus', { amount: num(source.amount) });
    return st(source.kind === MultiRichOrderType.mock ? 'one_click_stage_practice' : 'one_click_stage_real');
  };
};

interface Props {
  symbol: ExchangeSymbol;
  /** Undefined while loading. */
  source?: InvestmentSource;
  offered: readonly InvestmentSource[];
}

/**
 * Selects the funds that pay for the position. Some pairs don't accept all of them.
 *
 * While the user's own funds are selected, the menu is only an icon beside the order type. It appears late, once bonuses and prop
 * trading are loaded, and a wider menu would move the form below it.
 */
export const SourceMenu = ({ symbol, source, offered }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const textOf = useSourceText();
  const key = source && keyOfSource(source);
  const label = st('one_click_paid_by');
  const options = offered.map((item) => ({ value: keyOfSource(item), label: textOf(item) }));
  const selectSource = async (selectedKey: string) => {
    const next = offered.find((item) => keyOfSource(item) === selectedKey);
    if (!next || keyOfSource(next) === key) return;
    const isLeaving = source?.type === 'propTrading' && next.type !== 'propTrading';
    if (isLeaving && !(await confirmLeavingPropTrading(textOf(next)))) return;
    if (next.type === 'propTrading')
      getTradeDependencyInstance().report('futures_marginmode_prop_trading_click');
    if (canPayFor(next, symbol)) selectInvestmentSource(next);
    // This pair doesn't accept the source, so the form changes to one that does.
    else if (await openWithSource(next, pairForSource(next))) toast(st('one_click_other_pair'));
  };
  if (source?.type === 'own')
    return (
      <DropDownSelector
        label={`${label}: ${textOf(source)}`}
        options={options.map((option) => ({ ...option, selected: option.value === key }))}
        onSelect={({ value }) => void selectSource(value)}
        style={[style.menu, style.icon]}
      >
        <Wallet size={16} color={accent} />
      </DropDownSelector>
    );
  return (
    <SimpleDropDownSelector
      label={label}
      value={key}
      options={options}
      onSelect={(next) => void selectSource(next)}
      style={style.menu}
    />
  );
};

const styles = createStyles((t) => ({
  menu: { borderRadius: corner.control, backgroundColor: t.fill },
  icon: { paddingHorizontal: 6 },
}));
