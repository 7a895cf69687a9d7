import type { PageName } from '../app/pages';
import type { Params } from '../core/types';

export interface Opening {
  name: string;
  page: PageName;
  params?: Params;
  /** Where it opens: a popover in the middle (usual) or beside the tapped row, a modal, or a page of its own. */
  as?: 'popover' | 'beside' | 'modal' | 'page';
  cssClass?: string;
}

export const OPENINGS: Opening[] = [
  { name: 'Device id', page: 'FlagMore', params: { type: 'MYDEVICE' } },
  {
    name: 'Order priority',
    page: 'FlagMore',
    as: 'beside',
    cssClass: 'flag-more',
    params: { type: 'ORDER' },
  },
  { name: 'Patient options', page: 'FlagMore', as: 'beside', params: { type: 'PATOPTIONS' } },
  { name: 'Order options', page: 'FlagMore', as: 'beside', params: { type: 'ORDEROPTIONS' } },
  {
    name: 'Settled bill options',
    page: 'FlagMore',
    as: 'beside',
    params: { type: 'BILLOPTIONS', data: { billNo: 'B-1001', episodeType: 'O' } },
  },
  {
    name: 'Unsettled bill options',
    page: 'FlagMore',
    as: 'beside',
    params: { type: 'UNSETBILLOPTIONS', data: { billNo: 'B-1002', episodeType: 'O' } },
  },
  {
    name: 'Diary actions',
    page: 'QueueMore',
    as: 'beside',
    params: {
      moreList: [
        { name: 'Call patient', icon: 'call', code: 'CALL' },
        { name: 'Checkout', icon: 'md-checkmark', code: 'CHKOUT' },
        { name: 'Raise order', icon: 'md-create', code: 'ORDER' },
        { name: 'OP bill', icon: 'md-paper', code: 'BILL' },
        { name: 'Register as a visit', icon: 'peopleWalk', code: 'VISIT' },
        { name: 'Reschedule', icon: 'reshedledAppt', code: 'RESCHD' },
        { name: 'Force book', icon: 'md-create', code: 'FORCEBOOK' },
        { name: 'Cancel Visit', icon: 'md-close-circle', code: 'CANCEL' },
      ],
    },
  },
];
