import { ActivityIndicator, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';
import { useStr } from '@/app/base/texts/translate';

/** Fills the place of a page or a sheet whose code is still on its way. */
export const PageLoading = () => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.page} accessibilityLabel={st('common_loading')} role="status">
      <ActivityIndicator color={useTheme().c_AEB2BD_5C6068} />
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: t.c_FFFFFF_121317 },
}));
