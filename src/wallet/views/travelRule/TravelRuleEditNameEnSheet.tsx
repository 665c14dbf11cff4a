/*
 * Lets the user correct their first and last name in Latin letters and saves both together. The
 * fields start with the given name and live in local state; saving is possible only while both
 * pass `isLatinName`. After success, the stored name is refreshed and the sheet closes; after a
 * failure, it stays open with the input and shows the reason.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import {
  parseTravelRuleError,
  refreshTravelRuleName,
  saveTravelRuleName,
  type TravelRuleName,
} from '@/wallet/travelRule/travelRule';
import { isLatinName, NameFields } from './NameFields';

/** Edits the user's name in Latin letters, which large deposits from other exchanges require: see `travelRule.ts`. */
export const TravelRuleEditNameEnSheet = ({
  name,
  onClose,
}: {
  name: TravelRuleName;
  onClose: () => void;
}) => {
  const st = useStr();
  const [firstName, setFirstName] = useState(name.first_name_en);
  const [lastName, setLastName] = useState(name.last_name_en);
  const [isBusy, setBusy] = useState(false);
  const [failure, setFailure] = useState<string>();
  const save = () => {
    setBusy(true);
    // Removes the message of the previous attempt, so that it isn't shown while the new one runs.
    setFailure(undefined);
    saveTravelRuleName({ first_name_en: firstName.trim(), last_name_en: lastName.trim() }).subscribe({
      next: () => {
        // Not awaited: the sheet closes at once, without waiting for the refreshed name.
        void refreshTravelRuleName();
        onClose();
      },
      error: (error: unknown) => {
        setBusy(false);
        // Title and detail can each be empty. Without the filter, an empty title would give ".
        // Detail" instead of "Detail". If both are empty, the joined text is empty too, and `||`
        // selects the general advice.
        const messages = parseTravelRuleError(error, st).filter(Boolean);
        setFailure(messages.join('. ') || st('travel_rule_contact_service'));
      },
    });
  };
  return (
    <SheetContentWrap
      title={st('travel_rule_enter_name')}
      keyboardShouldPersistTaps="handled"
      content={
        <NameFields
          text={st('travel_rule_name_text')}
          latinOnly={st('travel_rule_latin_only')}
          failure={failure}
          fields={[
            { label: st('word_first_name'), value: firstName, onChange: setFirstName, isLatin: true },
            { label: st('travel_rule_last_name'), value: lastName, onChange: setLastName, isLatin: true },
          ]}
        />
      }
      cancelButton={st('button_cancel')}
      onCancel={onClose}
      confirmButton={st('word_save')}
      confirmDisabled={!isLatinName(firstName) || !isLatinName(lastName)}
      onConfirmLoading={isBusy}
      onConfirm={save}
    />
  );
};
