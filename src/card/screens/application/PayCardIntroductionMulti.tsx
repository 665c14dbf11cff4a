import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { useAppWhiteListInfo } from '@/account/state/useAppWhiteListInfo';
import { SignedInOnly } from '@/account/views/SignedInOnly';
import { navigate } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { kinds } from '@/card/kinds';
import { CardCarousel } from '@/card/screens/overview/CardCarousel';
import type { Card, CardType } from '@/card/terms';
import { useCards } from '@/card/useCards';
import { PayCardHead } from '@/card/views/PayCardHead';
import { Reasons } from '@/card/views/Reasons';
import { PrimaryButton } from '@/component/button/PrimaryButton';
import { PageFooter } from '@/component/page/PageFooter';
import { PageHeader } from '@/component/page/PageHeader';
import { ApplyRequirements } from './ApplyRequirements';
import { offers, toOfferedCardType } from './offers';
import { canStartApplication, useCardApplyChecklist } from './useCardApplyChecklist';

/** A preview of a card type, without number and name. */
const sampleOf = (card_type: CardType): Card => ({
  card_id: card_type,
  issuer: kinds[card_type].issuer,
  card_type,
  status: 'ACTIVE',
  card_info: { card_number: '', holder_name: '' },
  is_owner: true,
  create_at: 0,
  share_user_id: undefined,
  share_card_tips: undefined,
  client_order_id: undefined,
});

/**
 * Types of cards that the user can order. The VIP card requires an invitation. Cards with a `shared` balance are for other people,
 * who spend the user's money with them. They require that the user already has a card.
 */
const useOfferedTypes = () => {
  const hasCard =
    useCards().cards?.some(({ is_owner, status }) => is_owner && status !== 'CANCELLED') ?? false;
  const isVipOffered = useAppWhiteListInfo().pay_card_vip_white_list === true;
  return (Object.keys(offers) as CardType[]).filter((type) => {
    if (!offers[type]) return false;
    return type === 'VIP' ? isVipOffered : hasCard || kinds[type].balance === 'own';
  });
};

const Offers = () => {
  const st = useStr();
  const style = useStyle(styles);
  const param = useParams('PayCardIntroductionMulti')?.card_type;
  const [selectedType, selectType] = useState<CardType>(toOfferedCardType(param));
  const offeredTypes = useOfferedTypes();
  // Falls back to the first card if the selected one isn't offered to this user.
  const shownIndex = Math.max(0, offeredTypes.indexOf(selectedType));
  const shownType = offeredTypes[shownIndex] ?? 'NORMAL';
  const { issuer, name } = kinds[shownType];
  // Some cards, such as the VIP card, have an introduction of their own, where they are also ordered. This page only links to it.
  const { title, reasons, openIntroduction } = offers[shownType] ?? { title: name, reasons: [] };
  const checklist = useCardApplyChecklist(issuer);
  const selectCard = (index: number) => selectType(offeredTypes[index] ?? 'NORMAL');
  return (
    <>
      <ScrollView contentContainerStyle={style.content}>
        <CardCarousel
          cards={offeredTypes.map(sampleOf)}
          shown={shownIndex}
          onShow={selectCard}
          // The cards are samples without a page of their own.
          onPress={() => {}}
        />
        <View style={style.texts}>
          <Text role="heading" style={style.title}>
            {st(title)}
          </Text>
          <Reasons reasons={reasons} />
          {!openIntroduction && <ApplyRequirements checklist={checklist} />}
        </View>
      </ScrollView>
      <PageFooter>
        {openIntroduction ? (
          <PrimaryButton title={st('card_offer_more')} onPress={openIntroduction} />
        ) : (
          <PrimaryButton
            title={st('card_offer_order')}
            isDisabled={!canStartApplication(checklist)}
            onPress={() => navigate('PayCardCreateStepOne', { card_type: shownType })}
          />
        )}
      </PageFooter>
    </>
  );
};

/** Introduces all available cards, and lets the user order one. */
export default function PayCardIntroductionMulti() {
  const st = useStr();
  return (
    <View style={useStyle(styles).page}>
      {/* Glow in the background. */}
      <PayCardHead />
      <PageHeader title={st('card_offer_title')} />
      <SignedInOnly>
        <Offers />
      </SignedInOnly>
    </View>
  );
}

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  content: { paddingTop: 8, paddingBottom: 24 },
  texts: { gap: 20, paddingHorizontal: 16, paddingTop: 20 },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
}));
