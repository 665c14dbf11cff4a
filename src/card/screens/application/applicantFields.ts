import type { PlainMessageId } from '@/base/texts/translate';
import type { CardFieldKey } from '@/card/form/validators';
import { kinds } from '@/card/kinds';
import type { CardType } from '@/card/terms';

export interface FieldSection {
  title: PlainMessageId;
  keys: CardFieldKey[];
}

/** Sections of the application form. Applicants from some countries need no address for a Mastercard. */
export const sectionsOf = (card_type: CardType, isSpecialMaster: boolean): FieldSection[] => {
  const { issuer, fields } = kinds[card_type];
  const hasAddress = fields.includes('address') && !(issuer === 'MASTER' && isSpecialMaster);
  const ifRequired = (key: 'birth_date' | 'share_user_id' | 'share_card_tips') =>
    fields.includes(key) ? [key] : [];
  const sections: FieldSection[] = [
    { title: 'card_apply_section_name', keys: ['cardholder_first_name', 'cardholder_surname'] },
    { title: 'card_apply_section_contact', keys: ['contact_number', 'email', ...ifRequired('birth_date')] },
    {
      title: 'card_apply_section_address',
      keys: hasAddress ? ['region', 'city', 'street', 'house_number', 'post_code'] : [],
    },
    // Only for shared cards: the user of the card, and a note about it.
    {
      title: 'card_apply_section_member',
      keys: [...ifRequired('share_user_id'), ...ifRequired('share_card_tips')],
    },
  ];
  return sections.filter(({ keys }) => keys.length > 0);
};
