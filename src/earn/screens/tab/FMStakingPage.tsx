import { useStr } from '@/base/texts/translate';
import { useEffectOnce } from '@/component/hooks/timing';
import { StakingModuleTag } from '@/earn/terms';
import { report } from '@/network/report/analytics';
import { ProductList } from './ProductList';
import { UserList } from './UserList';

/** Coins that help to run their network, and are paid for it. */
export const FMStakingPage = () => {
  const st = useStr();
  useEffectOnce(() => report('velkor_staking_entryPV'));
  return (
    <UserList>
      <ProductList tag={StakingModuleTag.staking} none={st('earn_list_none')} />
    </UserList>
  );
};
