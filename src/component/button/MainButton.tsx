import { Pressable, Text } from 'react-native';
import { createStyles, useStyle } from '@/app/base/theme/styles';

interface Props {
  title: string;
  onPress: () => void;
}

/** The one thing to do next on a page. */
export const MainButton = ({ title, onPress }: Props) => {
  const style = useStyle(styles);
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [style.button, pressed && style.pressed]}
    >
      <Text style={style.title}>{title}</Text>
    </Pressable>
  );
};

const styles = createStyles((t) => ({
  button: {
    height: 48,
    paddingHorizontal: 24,
    borderRadius: 8,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: t.velkor,
  },
  pressed: { opacity: 0.8 },
  title: { fontSize: 16, fontWeight: '600', color: '#FFFFFF' },
}));
