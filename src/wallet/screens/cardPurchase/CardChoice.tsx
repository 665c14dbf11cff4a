/*
 * Lists bank cards as a radio group, optionally with a delete button next to each. The selection
 * is controlled from outside: `selectedId` marks a card, and a tap only reports its id through
 * `onSelect`. `canPay` decides whether a card can be tapped, while its `status` decides which text
 * stands below the name. `cardName` is exported so that other files can name a card the same way:
 * brand `Master` with the digits 1234 gives `Mastercard •••• 1234`.
 */
import CreditCard from 'lucide-react-native/icons/credit-card';
import Trash2 from 'lucide-react-native/icons/trash-2';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { type BankCard, canPay } from '@/wallet/cardPurchase/cardService';

/** Display names by the server's `brand`, with a space in front of the digits. Unknown brands show only the digits. */
const brands = new Map([
  ['Visa', 'Visa '],
  ['Master', 'Mastercard '],
]);
/** Texts by the status of cards that can't pay. `unbind`: the card was rejected or removed. */
const unusableTexts = {
  init: 'quick_buy_crypto_bind_waits',
  unbind: 'quick_buy_crypto_card_unusable',
  unknown: 'home_scan_decryData_unknown',
} as const;

/** Brand and last digits of a card. */
export const cardName = ({ brand = '', lastDigits }: Pick<BankCard, 'brand' | 'lastDigits'>) =>
  `${brands.get(brand) ?? ''}•••• ${lastDigits ?? '····'}`;

interface Props {
  /**
   * Shown in the given order. The ids must be unique, because they serve as React keys and
   * identify the selection.
   */
  cards: readonly BankCard[];
  /**
   * If undefined, or an id that isn't in `cards`, no row is marked.
   */
  selectedId?: string;
  /**
   * Also called for a tap on the card that is already selected, since only `canPay` disables a
   * row.
   */
  onSelect: (id: string) => void;
  /** Adds a delete button to each card. */
  onDelete?: (card: BankCard) => void;
}

/** Selects one of the user's cards. Cards that can't pay are disabled. */
export const CardChoice = ({ cards, selectedId, onSelect, onDelete }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent, secondary } = useTheme();
  return (
    <View role="radiogroup" aria-label={st('quick_buy_crypto_cards')} style={style.cards}>
      {cards.map((card) => {
        // Compares ids, not objects, so the mark survives a reload that delivers new objects for
        // the same cards.
        const isSelected = card.id === selectedId;
        // Disabling doesn't clear the selection: a selected card that can't pay stays marked, so
        // the mark alone doesn't prove that it is usable.
        const isDisabled = !canPay(card);
        // Only shown for cards that passed the check: their status is `bind`.
        const validity = card.isExpired ? 'quick_buy_crypto_card_expired' : 'quick_buy_crypto_card_expires';
        // The delete button is a sibling of the radio button, not its child. That way it still
        // works for a disabled card, and pressing it doesn't select the card.
        return (
          <View key={card.id} style={[style.card, isSelected && style.selectedCard]}>
            <TouchableOpacity
              role="radio"
              aria-checked={isSelected}
              disabled={isDisabled}
              onPress={() => onSelect(card.id)}
              style={style.main}
            >
              <CreditCard size={24} color={isDisabled ? secondary : accent} />
              <View style={style.texts}>
                <Text style={[style.name, isDisabled && style.disabledText]}>{cardName(card)}</Text>
                <Text style={style.expiry}>
                  {card.status === 'bind'
                    ? st(validity, { date: card.expiry ?? '--' })
                    : st(unusableTexts[card.status])}
                </Text>
              </View>
              <View style={[style.mark, isSelected && style.selectedMark]}>
                {isSelected && <View style={style.dot} />}
              </View>
            </TouchableOpacity>
            {onDelete && (
              <TouchableOpacity
                aria-label={st('quick_buy_crypto_delete_card', { card: cardName(card) })}
                onPress={() => onDelete(card)}
                style={style.delete}
              >
                <Trash2 size={20} color={secondary} />
              </TouchableOpacity>
            )}
          </View>
        );
      })}
    </View>
  );
};

/**
 * Selection changes only border colours and adds the dot. The border widths stay at 1, so no row
 * moves when another card is chosen. `dot` and `mark` are circles because their radius is half
 * their size: 5 of 10 and 10 of 20.
 */
const styles = createStyles((t) => ({
  cards: { gap: 8 },
  card: { flexDirection: 'row', borderWidth: 1, borderRadius: corner.card, borderColor: t.frame },
  selectedCard: { borderColor: t.accent },
  main: {
    flex: 1,
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
  },
  texts: { flex: 1 },
  name: { ...font.large, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  disabledText: { color: t.secondary },
  expiry: { ...font.label, color: t.secondary },
  mark: {
    width: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    borderWidth: 1,
    borderColor: t.secondarySub,
  },
  selectedMark: { borderColor: t.accent },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: t.accent },
  delete: { width: 48, alignItems: 'center', justifyContent: 'center' },
}));
