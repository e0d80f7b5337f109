import type { AppSetting, AppVersion } from '@/core/records/app';
import { localAddress } from '../core/address';
import { routes } from '../core/routes';

const SETTINGS: AppSetting = {
  setting_opinions_pagination: 2,
  setting_max_opinion_items: 30,
  setting_for_you_api_enabled: true,
};

/** The installed version: another one opens the update prompt. */
const VERSION = '1.0.0';

export default routes({
  'GET api/app-settings bare': () => SETTINGS,

  'GET api/app-versions-list': () => {
    const versions: AppVersion[] = [
      { current_ios_version: VERSION, current_android_version: VERSION, current_huawei_version: VERSION },
    ];
    return { versions };
  },

  'GET api/assets/header_logo bare': () => ({ url: localAddress('media/logo.png') }),

  'GET api/ip-countries': ({ state }) => state.countries,

  // The server would take the country from the request's address; here it is that of `user_pays` all along.
  'POST api/user/update-ip-location bare': () => undefined,

  'POST api/user/update-last-seen bare': ({ state, viewer }) => {
    viewer.user_last_activity = state.clock.now();
  },
});
