/*
 * Stacks a round icon, a heading and an optional description in the centre of the available space.
 * The text styles come from `centredTexts`, so a change there also shows here.
 */
import type { LucideIcon } from 'lucide-react-native';
import IdCard from 'lucide-react-native/icons/id-card';
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { centredText, centredTitle } from './centredTexts';
import { RoundIcon } from './RoundIcon';

interface Props {
  title: string;
  desc?: string;
  /** Defaults to an identity card. */
  source?: LucideIcon;
}

/** Explains what the user must do before the first withdrawal. */
export const VerifyGuideInfo = ({ title, desc, source = IdCard }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.block}>
      <RoundIcon icon={source} size={112} />
      <Text role="heading" style={style.title}>
        {title}
      </Text>
      {desc !== undefined && <Text style={style.text}>{desc}</Text>}
    </View>
  );
};

/**
 * `flexGrow` lets the block fill a taller parent, which centres it vertically, yet it can still
 * grow with long texts.
 */
const styles = createStyles((t) => ({
  block: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: 8, paddingVertical: 16 },
  title: centredTitle(t),
  text: centredText(t),
}));
