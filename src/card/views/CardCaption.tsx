import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';

/** Title and text below the picture of a card. */
export const CardCaption = ({ title, text }: { title: string; text?: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.texts}>
      <Text role="heading" style={style.title}>
        {title}
      </Text>
      {text !== undefined && <Text style={style.text}>{text}</Text>}
    </View>
  );
};

const styles = createStyles((t) => ({
  texts: { maxWidth: 320, alignItems: 'center', marginTop: 24, gap: 8 },
  // Narrow, so that the second line doesn't consist of a single word.
  title: {
    maxWidth: 280,
    ...font.title,
    fontWeight: '600',
    textAlign: 'center',
    color: t.accent,
  },
  text: { ...font.body, textAlign: 'center', color: t.secondary },
}));
