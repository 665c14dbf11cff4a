import { lendForTests } from '@/network/dependency/lendForTests';
import { measureBotProfits } from './botProfits';
import { measureBotPushes } from './botPushes';

lendForTests('http://127.0.0.1');
measureBotPushes();
measureBotProfits();
process.exit();
