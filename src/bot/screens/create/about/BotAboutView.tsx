/*
 * Lays out a list of topics as rows of title and text, with a button beside the text where an
 * entry has a label for one. It holds no state: texts and actions come from the caller.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton } from '@/component/button/VButton';

interface Entry {
  /**
   * Also the React key of the row, so titles must differ within a list.
   */
  title: string;
  /**
   * Can span several lines: `showAbout` joins its texts with line breaks.
   */
  subTitle: string;
  /** Label of the button, if there is one. */
  actionTitle?: string;
  /**
   * Has no effect without `actionTitle`, since no button is rendered then.
   */
  action?: () => void;
}

const BotAboutItem = ({ title, subTitle, actionTitle, action }: Entry) => {
  const style = useStyle(styles);
  return (
    <View style={style.item}>
      <View style={style.texts}>
        <Text style={style.title}>{title}</Text>
        <Text style={style.text}>{subTitle}</Text>
      </View>
      {actionTitle !== undefined && <VButton text={actionTitle} onPress={action} />}
    </View>
  );
};

/** List of topics about a kind of bot. */
export const BotAboutView = ({ listData }: { listData: readonly Entry[] }) => (
  <View>
    {listData.map((entry) => (
      <BotAboutItem key={entry.title} {...entry} />
    ))}
  </View>
);

const styles = createStyles((t) => ({
  item: {
    paddingVertical: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  texts: { flex: 1, gap: 4 },
  title: { ...font.body, fontWeight: '600', color: t.accent },
  text: { ...font.body, color: t.secondary },
}));
