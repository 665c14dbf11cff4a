import Check from 'lucide-react-native/icons/check';
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LoadingRing } from '@/component/loading/LoadingRing';
import { appSheet } from './appSheet';
import { SheetContentWrap } from './SheetContentWrap';

interface CheckItem {
  id: string | number;
  /** Displayed text: `title`, or else `name`, or else the id. */
  title?: string;
  name?: string;
  /** Additional text, such as the full name of a coin. */
  detail?: string;
}

interface ItemProps<Item extends CheckItem> {
  data: Item;
  checked: boolean;
  /** The option was selected and is being applied. */
  isPending?: boolean;
  onPress: () => void;
}

/** An option of a list. */
export const CheckItemView = <Item extends CheckItem>({
  data,
  checked,
  isPending = false,
  onPress,
}: ItemProps<Item>) => {
  const style = useStyle(styles);
  const theme = useTheme();
  return (
    <TouchableOpacity
      role="radio"
      aria-checked={checked}
      aria-busy={isPending}
      onPress={onPress}
      style={style.item}
    >
      <Text style={[style.name, checked && style.checkedName]}>
        {data.title ?? data.name ?? data.id}
        {data.detail !== undefined && <Text style={style.detail}>{`  ${data.detail}`}</Text>}
      </Text>
      {isPending && <LoadingRing size={20} color={theme.secondary} />}
      {checked && <Check size={20} color={theme.velkor} />}
    </TouchableOpacity>
  );
};

interface Props<Item extends CheckItem> {
  title?: string;
  /** Text above the options. */
  content?: string;
  checkedId?: Item['id'];
  itemList: Item[];
  onCheck: (item: Item) => void;
  onClose?: () => void;
}

/** A sheet with options, which the caller has to close after the selection. `showChoice` opens one that closes itself. */
export const CheckItemSheet = <Item extends CheckItem>(props: Props<Item>) => {
  const { title = '', content, checkedId, itemList, onCheck, onClose } = props;
  const style = useStyle(styles);
  return (
    <SheetContentWrap
      title={title}
      onClose={onClose}
      content={
        <View role="radiogroup" aria-label={title} style={style.list}>
          {content && <Text style={style.content}>{content}</Text>}
          {itemList.map((item) => (
            <CheckItemView
              key={item.id}
              data={item}
              checked={item.id === checkedId}
              onPress={() => onCheck(item)}
            />
          ))}
        </View>
      }
    />
  );
};

interface Choice<Id extends string> {
  title: string;
  items: { id: Id; title: string }[];
  chosen?: Id;
  onChoose: (id: Id) => void;
}

const ChoiceSheet = <Id extends string>({ title, items, chosen, onChoose }: Choice<Id>) => (
  <CheckItemSheet
    title={title}
    itemList={items}
    checkedId={chosen}
    onCheck={({ id }) => {
      // If `onChoose` opens another sheet, `dismiss` still closes this one, as it spares sheets that were opened just now.
      onChoose(id);
      appSheet.dismiss();
    }}
    onClose={() => appSheet.dismiss()}
  />
);

/** Opens a sheet with options, and closes it after the selection. */
export const showChoice = <Id extends string>(choice: Choice<Id>) =>
  appSheet.push({ content: <ChoiceSheet {...choice} /> });

const styles = createStyles((t) => ({
  list: { gap: 4 },
  content: { marginTop: 15, marginBottom: 12, ...font.large, color: t.accent },
  item: {
    minHeight: 44,
    paddingVertical: 6,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 16,
  },
  name: { flexShrink: 1, ...font.large, color: t.accent },
  checkedName: { fontWeight: '600' },
  detail: { ...font.body, fontWeight: '400', color: t.secondary },
}));
