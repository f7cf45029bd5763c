package android.content

open class Context {
  val packageName = ""
  val packageManager = PackageManager()
  fun startService(service: Intent): Any? = null
  fun stopService(service: Intent) = true
  fun getSystemService(name: String): Any? = null

  companion object {
    const val POWER_SERVICE = ""
    const val NOTIFICATION_SERVICE = ""
  }
}

class Intent(context: Context, type: Class<*>) {
  fun putExtra(name: String, value: String?) = this
  fun getStringExtra(name: String): String? = null
}

class PackageManager {
  fun getLaunchIntentForPackage(name: String): Intent? = null
}
