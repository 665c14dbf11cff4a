import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  onPolicyClick: () => void;
  /** On all that is not the link. */
  onPress?: () => void;
}

/** What the user of a fixed deposit agrees to, with the way to the document wherever a language names it. */
export const FixedPolicyText = ({ onPolicyClick, onPress }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const policy = st('bitfinex_fixed_agreement');
  const [before, ...behind] = st('bitfinex_fixed_agree_policy', { policy }).split(policy);
  return (
    <Text onPress={onPress} style={style.text}>
      {before}
      <Text role="link" onPress={onPolicyClick} style={style.link}>
        {policy}
      </Text>
      {behind.length === 1 && behind[0]}
    </Text>
  );
};

const styles = createStyles((t) => ({
  text: { flex: 1, ...font.body, color: t.secondary },
  link: { color: t.link },
}));
