import { DAY } from '../core/Clock';
import type { State } from '../state';
import { countries } from './content/countries';
import { gifts } from './content/gifts';
import { pageCategories } from './content/pageCategories';
import { paymentMethods } from './content/paymentMethods';

/**
 * The two lists of countries use different ids, and so do the records that refer to them. The ids of each list start at
 * a different number, so that an id from the wrong field finds nothing.
 */
export function seedLists(state: State): void {
  const since = state.clock.ago(900 * DAY);
  state.countries = countries.map(({ en, flag, prefix }, index) => ({
    ip_country_id: 401 + index,
    ip_country_name: en,
    ip_country_flag: state.media.seedUrl(flag),
    ip_country_indic: prefix,
    ip_country_created_at: since,
    ip_country_updated_at: since,
  }));
  state.signupCountries = countries.map(({ number, en, fr, prefix }) => ({
    Sort_Order: String(number),
    Commo_Name: en,
    French_Name: fr,
    ITU_T_Telephone_Code: prefix,
  }));
  state.pageCategories = pageCategories.map(({ fr, en }, index) => ({
    cat_id: index + 1,
    cat_name: fr,
    cat_name_en: en,
  }));
  state.giftTypes = gifts.map(({ name, tag, coins, logo }, index) => ({
    type_recom_id: 201 + index,
    type_recom_name: name,
    type_recom_tag: tag,
    type_recom_value: coins,
    type_recom_logo_url: state.media.seedUrl(logo) ?? '',
  }));
  state.paymentMethods = paymentMethods.map(({ tag, name, fees, logo }, index) => ({
    method_id: index + 1,
    method_tag: tag,
    method_name: name,
    method_logo_url: state.media.seedUrl(logo) ?? '',
    method_fees: fees,
  }));
}
