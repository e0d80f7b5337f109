/*
 * Describes app-wide calls and the answers they must give: settings, versions, the header logo,
 * countries and two user updates. Each entry pairs a method and path with a shape, and the country
 * shape is exported so that other modules can reuse it.
 */
import type { AppSetting, AppVersion, Country } from '@/core/records/app';
import type { Case } from '../calls.test';
import { nothing, record, some } from '../shape';

/**
 * The flag is the one field with an optional kind; the others are plain.
 */
export const country = record<Country>({
  ip_country_id: 'int',
  ip_country_name: 'text',
  ip_country_flag: 'address?',
  ip_country_indic: 'text',
  ip_country_created_at: 'date',
  ip_country_updated_at: 'date',
});

/**
 * The settings and the countries come as the bare body, so they use wholeAnswer, while the
 * versions sit under a named field.
 */
export default (): Case[] => [
  {
    call: 'GET api/app-settings',
    wholeAnswer: record<AppSetting>({
      setting_opinions_pagination: 'int',
      setting_max_opinion_items: 'int',
      setting_for_you_api_enabled: 'true/false',
    }),
  },
  {
    call: 'GET api/app-versions-list',
    successWith: {
      versions: some(
        record<AppVersion>({
          current_ios_version: 'text',
          current_android_version: 'text',
          current_huawei_version: 'text',
        }),
      ),
    },
  },
  { call: 'GET api/assets/header_logo', wholeAnswer: { fields: { url: 'address' } } },
  { call: 'GET api/ip-countries', wholeAnswer: some(country) },
  { call: 'POST api/user/update-ip-location', wholeAnswer: nothing },
  { call: 'POST api/user/update-last-seen', wholeAnswer: nothing },
];
