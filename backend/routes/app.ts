import type { AppSetting, AppVersion } from '@/core/records/app';
import { localAddress } from '../core/address';
import { routes } from '../core/routes';

const SETTINGS: AppSetting = {
  setting_opinions_pagination: 2,
  setting_max_opinion_items: 30,
  setting_for_you_api_enabled: true,
};

/** The installed version. The app offers an update if this one differs. */
const VERSION = '1.0.0';

export default routes({
  'GET api/app-settings noSuccessFlag': () => SETTINGS,

  'GET api/app-versions-list': () => {
    const versions: AppVersion[] = [
      { current_ios_version: VERSION, current_android_version: VERSION, current_huawei_version: VERSION },
    ];
    return { versions };
  },

  'GET api/assets/header_logo noSuccessFlag': () => ({ url: localAddress('media/logo.png') }),

  'GET api/ip-countries': ({ state }) => state.countries,

  // A real server finds the country by the IP address. This one uses the country of `user_pays`.
  'POST api/user/update-ip-location noSuccessFlag': () => undefined,

  'POST api/user/update-last-seen noSuccessFlag': ({ state, viewer }) => {
    viewer.user_last_activity = state.clock.now();
  },
});
