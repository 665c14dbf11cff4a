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
  const [ticked, setTicked] = useState<readonly string[]>([]);
  const change = (rule: string, isTicked: boolean) => {
    const otherRules = ticked.filter((other) => other !== rule);
    const next = isTicked ? [...otherRules, rule] : otherRules;
    setTicked(next);
    onCheck?.(next.length === rules.length);
  };
  return (
    <View style={{ gap: 4 }}>
      {rules.map((rule) => (
        <CheckBoxItem
          key={rule}
          title={st(rule)}
          checkState={ticked.includes(rule)}
          onCheck={(isTicked) => change(rule, isTicked)}
          style={{ marginTop: 0, minHeight: 44, paddingVertical: 6 }}
        />
      ))}
    </View>
  );
};
