/*
 * Folds the less needed fields of a form under a head that a tap opens and closes. They are shown
 * if the user has opened them or if `isSet` is true; in the second case the head takes no taps and
 * has no arrow. Closed fields aren't rendered at all, so state of their own is lost on closing:
 * what they edit has to be kept outside.
 */
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  children: ReactNode;
  /** Something in here will be sent: nobody must overlook it. */
  isSet: boolean;
}

/** What a first bot can do without. It is open whenever it holds something that will be sent. */
export const Advanced = ({ children, isSet }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const { secondary } = useTheme();
  // Holds the user's taps alone. When `isSet` turns false again, the fields close unless a tap had
  // opened them before.
  const [isWanted, setWanted] = useState(false);
  const isOpen = isWanted || isSet;
  const Arrow = isOpen ? ChevronUp : ChevronDown;
  return (
    <View>
      <TouchableOpacity
        role="button"
        aria-expanded={isOpen}
        disabled={isSet}
        onPress={() => setWanted(!isWanted)}
        style={style.head}
      >
        <Text style={style.title}>{st('bot_create_advanced')}</Text>
        {!isSet && <Arrow size={20} color={secondary} />}
      </TouchableOpacity>
      {isOpen && <View style={style.fields}>{children}</View>}
    </View>
  );
};

const styles = createStyles((t) => ({
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  fields: { gap: 12 },
}));
