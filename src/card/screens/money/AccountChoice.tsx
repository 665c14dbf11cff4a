/*
 * Shows one side of a transfer as a labelled row, and makes the account a drop-down if there is
 * another one to choose. `AccountChoice` builds a single view of the account and uses it either
 * alone or as the content of the drop-down, whose items are `Choice` rows with a name and a free
 * balance. The selection isn't stored here: a press hands the balance to `onChoose`, and the row
 * changes once the parent passes another `account`.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import CreditCard from 'lucide-react-native/icons/credit-card';
import Sprout from 'lucide-react-native/icons/sprout';
import Wallet from 'lucide-react-native/icons/wallet';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { BoardBalance } from '@/card/money/transferBoard';
import { spotSourceId } from '@/card/terms';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { DropDownView } from '@/component/choice/DropDownView';
import { useAmountFormatters } from '@/wallet/worth/accountCurrency';

/** Icon of the card, the spot account, or an earn product. */
const AccountIcon = ({ id, isCard = false }: { id: string; isCard?: boolean }) => {
  const { accent } = useTheme();
  // Tested before the id, so a card gets its icon whatever its id is.
  if (isCard) return <CreditCard size={16} color={accent} />;
  // There is no case for unknown ids: each one other than that of the spot account gets the icon
  // of an earn product.
  return id === spotSourceId ? <Wallet size={16} color={accent} /> : <Sprout size={16} color={accent} />;
};

interface ChoiceProps {
  balance: BoardBalance;
  /**
   * Sets the background and also `aria-current`, so that the selection isn't conveyed by color
   * alone.
   */
  isSelected: boolean;
  onPress: () => void;
}

const Choice = ({ balance, isSelected, onPress }: ChoiceProps) => {
  const style = useStyle(styles);
  // `balanceText` takes the coin twice: for the number of decimals, and as the displayed unit.
  const { balanceText } = useAmountFormatters();
  const { key, name, free, coin } = balance;
  return (
    <TouchableOpacity
      role="menuitem"
      aria-current={isSelected}
      onPress={onPress}
      style={[style.choice, isSelected && style.selected]}
    >
      <AccountIcon id={key} />
      <View style={style.texts}>
        <Text style={style.name}>{name}</Text>
        <Text style={style.free}>{balanceText(free, coin, coin)}</Text>
      </View>
    </TouchableOpacity>
  );
};

interface Props {
  /** "From" or "To". */
  label: string;
  /**
   * Only the key and the name are used, so the caller needs no balance for this account.
   */
  account: Pick<BoardBalance, 'key' | 'name'>;
  /**
   * Affects only the icon. Whether the account can be changed depends on `choices`.
   */
  isCard: boolean;
  /** Spot account and earn products to select from, including the current one. Undefined if the account is fixed. */
  choices?: readonly BoardBalance[];
  /**
   * Also called if the current account is pressed again, since the menu contains it.
   */
  onChoose: (account: BoardBalance) => void;
}

/** Source or target of a transfer. */
export const AccountChoice = ({ label, account, isCard, choices, onChoose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const { key, name } = account;
  // True only if some entry differs from the current account. With the current key "a", the
  // choices [a] give false and [a, b] give true. An empty list gives false and a missing one
  // undefined; in both cases the row has neither menu nor chevron.
  const hasChoice = choices?.some((choice) => choice.key !== key);
  // Shared by both branches below, so a fixed account looks like a selectable one apart from the
  // chevron.
  const accountView = (
    <View style={style.account}>
      <AccountIcon id={key} isCard={isCard} />
      <Text numberOfLines={1} style={style.name}>
        {name}
      </Text>
      {hasChoice && <ChevronDown size={16} color={accent} />}
    </View>
  );
  return (
    <View style={style.row}>
      <Text style={style.label}>{label}</Text>
      {choices && hasChoice ? (
        <DropDownView
          label={st('card_move_choose', { label, name })}
          dropDownItems={choices.map((choice) => ({
            key: choice.key,
            // The menu is closed by the item itself: its press handler reports the choice and then
            // calls `toggle(false)`.
            children: (toggle) => (
              <Choice
                balance={choice}
                isSelected={choice.key === key}
                onPress={() => {
                  onChoose(choice);
                  toggle(false);
                }}
              />
            ),
          }))}
        >
          {accountView}
        </DropDownView>
      ) : (
        accountView
      )}
    </View>
  );
};

/**
 * `name` can shrink but doesn't grow, so the chevron follows the text directly and a long name
 * gives way to it. The minimum width of `label` lets the accounts of two rows start at the same
 * position, as long as both labels fit into 50. `tabular-nums` gives the digits of the balances
 * equal widths.
 */
const styles = createStyles((t) => ({
  row: { minHeight: 52, flexDirection: 'row', alignItems: 'center', gap: 8 },
  label: { minWidth: 50, ...font.label, color: t.secondary },
  account: { flex: 1, width: '100%', flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1, ...font.body, fontWeight: '600', color: t.accent },
  choice: {
    minHeight: 52,
    minWidth: 220,
    maxWidth: 300,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 8,
  },
  selected: { backgroundColor: t.fill },
  texts: { flex: 1 },
  free: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
}));
