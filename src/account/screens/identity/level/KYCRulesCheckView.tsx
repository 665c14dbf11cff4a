/*
 * Shows one checkbox per declaration and keeps the accepted ones in its own state. The parent
 * learns only whether the set is complete, not which boxes are ticked.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { CheckBoxItem } from '@/component/choice/CheckBoxItem';

const rules = [
  'kyc_level_one_check_1',
  'kyc_level_one_check_2',
  'kyc_level_one_check_3',
  'kyc_level_one_check_4',
] as const;

/** Declarations that the user must accept for level 1. `onCheck` reports after each change whether all are accepted. */
export const KYCRulesCheckView = ({ onCheck }: { onCheck?: (isComplete: boolean) => void }) => {
  const st = useStr();
  const [acceptedRules, setAcceptedRules] = useState<readonly string[]>([]);
  const change = (rule: string, isAccepted: boolean) => {
    // Removing the rule first keeps the list free of duplicates, so comparing lengths below is
    // enough to detect completion.
    const otherRules = acceptedRules.filter((acceptedRule) => acceptedRule !== rule);
    const newRules = isAccepted ? [...otherRules, rule] : otherRules;
    setAcceptedRules(newRules);
    // Uses `newRules`, because `acceptedRules` keeps its old value until the next render.
    onCheck?.(newRules.length === rules.length);
  };
  return (
    <View style={{ gap: 4 }}>
      {rules.map((rule) => (
        <CheckBoxItem
          key={rule}
          title={st(rule)}
          checkState={acceptedRules.includes(rule)}
          onCheck={(isAccepted) => change(rule, isAccepted)}
          style={{ marginTop: 0, minHeight: 44, paddingVertical: 6 }}
        />
      ))}
    </View>
  );
};
