import type { PlainMessageId } from '@/base/texts/translate';
import { earnKinds } from '@/earn/products/earnKinds';
import type { StakingModuleTag } from '@/earn/terms';

interface TermTexts {
  /** Label of the switch for automatic renewal. */
  repeat: PlainMessageId;
  /** Title of the sheet that changes the renewal, and of the button that opens it. */
  settings: PlainMessageId;
  settingsHint?: PlainMessageId;
}

const staking: TermTexts = {
  repeat: 'earn_staking_repeat',
  settings: 'fm_staking_repeat_setting_1',
  settingsHint: 'fm_staking_repeat_setting_hint',
};
const fixed: TermTexts = {
  repeat: 'earn_fixed_repeat',
  settings: 'fixed_deposit_setting_management',
};

/** Texts of the sheets for products with a term: fixed deposits, the only products with `isLent`, and staking. */
export const termTexts = (tag: StakingModuleTag): TermTexts => (earnKinds[tag].isLent ? fixed : staking);
