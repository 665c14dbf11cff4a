import Wallet from 'lucide-react-native/icons/wallet';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { DropDownSelector, SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { toast } from '@/component/toast/toast';
import {
  chooseFunding,
  type Funding,
  isFundingFor,
  keyOfFunding,
  pairForFunding,
} from '@/futures/open/funding';
import { openWithFunding } from '@/futures/open/oneClick/openWithFunding';
import { MultiRichOrderType } from '@/futures/propTrading/multiRich';
import { confirmLeavingPropTrading } from '@/futures/screens/open/confirmLeavingPropTrading';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

/** Returns the name of a funding: the user's own balance, a bonus, or a stage of prop trading. */
export const useFundingText = () => {
  const st = useStr();
  const num = useNum();
  return (funding: Funding): string => {
    if (funding.source === 'own') return st('one_click_own_money');
    if (funding.source === 'bonus') return st('one_click_bonus', { amount: num(funding.amount) });
    return st(funding.kind === MultiRichOrderType.mock ? 'one_click_stage_practice' : 'one_click_stage_real');
  };
};

interface Props {
  symbol: ExchangeSymbol;
  /** Undefined while loading. */
  funding?: Funding;
  offered: readonly Funding[];
}

/**
 * Selects the funds that pay for the position. Some pairs don't accept all of them. The user's own funds are shown as an icon
 * only: other funds load late, and an icon doesn't move the lines below.
 */
export const FundingMenu = ({ symbol, funding, offered }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const textOf = useFundingText();
  const key = funding && keyOfFunding(funding);
  const label = st('one_click_paid_by');
  const options = offered.map((item) => ({ value: keyOfFunding(item), label: textOf(item) }));
  const selectFunding = async (selectedKey: string) => {
    const next = offered.find((item) => keyOfFunding(item) === selectedKey);
    if (!next || keyOfFunding(next) === key) return;
    const isLeaving = funding?.source === 'stage' && next.source !== 'stage';
    if (isLeaving && !(await confirmLeavingPropTrading(textOf(next)))) return;
    if (next.source === 'stage') getTradeDependencyInstance().report('futures_marginmode_prop_trading_click');
    if (isFundingFor(next, symbol)) chooseFunding(next);
    // This pair doesn't accept the funding, so the form changes to one that does.
    else if (await openWithFunding(next, pairForFunding(next))) toast(st('one_click_other_pair'));
  };
  if (funding?.source === 'own')
    return (
      <DropDownSelector
        label={`${label}: ${textOf(funding)}`}
        options={options.map((option) => ({ ...option, selected: option.value === key }))}
        onSelect={({ value }) => void selectFunding(value)}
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
      onSelect={(next) => void selectFunding(next)}
      style={style.menu}
    />
  );
};

const styles = createStyles((t) => ({
  menu: { borderRadius: corner.control, backgroundColor: t.fill },
  icon: { paddingHorizontal: 6 },
}));
