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

/** What the user must confirm for level 1. Tells after every change whether all of it is ticked. */
export const KYCRulesCheckView = ({ onCheck }: { onCheck?: (isComplete: boolean) => void }) => {
  const st = useStr();
  const [ticked, setTicked] = useState<readonly string[]>([]);
  const change = (rule: string, isTicked: boolean) => {
    const others = ticked.filter((other) => other !== rule);
    const next = isTicked ? [...others, rule] : others;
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
