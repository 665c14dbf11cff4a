import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useBusy } from '@/change/busy';
import { VButton } from '@/component/button/VButton';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { SetAppPreferences, useAppPreferences } from '@/order/choices/appPreferences';

interface Props {
  /** The setting that stores whether the list shows all pairs. */
  preference: 'positionPairType' | 'orderPairType';
  /** An action for all displayed rows. Its button shows progress while a change with this lock key is running. */
  action?: { text: string; lockKey: string; onPress: () => void };
}

/** Header of a list: the filter by pair and a button for all rows. */
export const ListBar = ({ preference, action }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const isBusy = useBusy(action?.lockKey ?? '');
  return (
    <View style={style.bar}>
      <SimpleDropDownSelector
        label={st('word_pairs')}
        options={[
          { value: 'all', label: st('list_pairs_all') },
          { value: 'current', label: st('list_pairs_this') },
        ]}
        value={useAppPreferences(preference)}
        onSelect={(pairs) => SetAppPreferences(preference, pairs)}
      />
      {action && (
        <VButton
          text={action.text}
          loading={isBusy}
          onPress={action.onPress}
          style={style.all}
          textStyle={style.allText}
        />
      )}
    </View>
  );
};

const styles = createStyles(() => ({
  bar: {
    minHeight: 44,
    paddingTop: 8,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  all: { minHeight: 32, height: 32, paddingHorizontal: 12 },
  allText: { fontSize: 12 },
}));
