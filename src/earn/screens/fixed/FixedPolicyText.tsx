import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

interface Props {
  onPolicyClick: () => void;
  /** Called after a tap outside the link. */
  onPress?: () => void;
}

/** Text about the terms of fixed deposits. The name of the document is a link, wherever it is in the translation. */
export const FixedPolicyText = ({ onPolicyClick, onPress }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const policy = st('bitfinex_fixed_agreement');
  const [textBefore, ...textsAfter] = st('bitfinex_fixed_agree_policy', { policy }).split(policy);
  return (
    <Text onPress={onPress} style={style.text}>
      {textBefore}
      <Text role="link" onPress={onPolicyClick} style={style.link}>
        {policy}
      </Text>
      {textsAfter.join(policy)}
    </Text>
  );
};

const styles = createStyles((t) => ({
  text: { flex: 1, ...font.body, color: t.secondary },
  link: { color: t.link },
}));
