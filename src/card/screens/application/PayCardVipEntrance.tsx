/*
 * Introduces the VIP card and decides what the button in the footer does. The checklist of general
 * requirements is built first and handed to `usePayCardVipEntrance`, which adds the conditions of
 * this card and returns `check`. A press runs `check`, and the first step of the application opens
 * only if it returns true. If loading fails, a button to try again takes the place of the order
 * button.
 */
import { ScrollView, Text, View } from 'react-native';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { CardFace } from '@/card/views/CardFace';
import { VipTheme } from '@/card/views/gold/VipTheme';
import { Reasons } from '@/card/views/Reasons';
import { usePayCardSize } from '@/card/views/usePayCardSize';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { AnimateQuote } from './AnimateQuote';
import { ApplyRequirements } from './ApplyRequirements';
import { offers } from './offers';
import { canStartApplication, useCardApplyChecklist } from './useCardApplyChecklist';
import { usePayCardVipEntrance } from './usePayCardVipEntrance';

/**
 * Stands in for a card the user doesn't have yet, so number and holder are empty. `as const` keeps
 * 'VIP' and 'ACTIVE' as literal types instead of widening them to string.
 */
const sampleCard = {
  card_type: 'VIP',
  status: 'ACTIVE',
  card_info: { card_number: '', holder_name: '' },
} as const;

const Entrance = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { card_width: width } = usePayCardSize();
  // VIP cards are VISA cards.
  const checklist = useCardApplyChecklist('VISA');
  // Takes the whole checklist because a failed identity request in it also counts as a failure
  // here, and `retry` has to reload it.
  const { check, isEligible, hasFailed, retry } = usePayCardVipEntrance(checklist);
  const apply = () => {
    // `check` is undefined while loading. If the user can't order the card, it shows the reason.
    if (check?.()) navigate('PayCardCreateStepOne', { card_type: 'VIP' });
  };
  return (
    <View style={style.page}>
      <PageHeader title={st('card_offer_vip')} />
      <ScrollView contentContainerStyle={style.content}>
        <View style={style.middle}>
          <CardFace card={sampleCard} width={width} />
        </View>
        <View style={style.middle}>
          <AnimateQuote />
          <Text style={style.unit}>{st('card_vip_quota')}</Text>
        </View>
        <Reasons reasons={offers.VIP?.reasons ?? []} />
        {isEligible && <ApplyRequirements checklist={checklist} />}
      </ScrollView>
      <PageFooter>
        {hasFailed ? (
          <PrimaryButton title={st('common_try_again')} onPress={retry} />
        ) : (
          <PrimaryButton
            title={st('card_vip_apply')}
            // Stays enabled for users who aren't eligible, as `check` shows them the reason.
            isDisabled={!check || (isEligible && !canStartApplication(checklist))}
            onPress={apply}
          />
        )}
      </PageFooter>
    </View>
  );
};

/** Introduction of the VIP card, which only invited users can order. */
export default function PayCardVipEntrance() {
  // `Entrance` is a component of its own so that its hooks, such as `useStyle`, run below
  // `VipTheme` and not above it.
  return (
    <VipTheme>
      <Entrance />
    </VipTheme>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { gap: 24, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 24 },
  middle: { alignItems: 'center' },
  unit: { ...font.body, textAlign: 'center', color: t.secondary },
}));
